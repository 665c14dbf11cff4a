import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { tagsOf } from '@/bot/card/presentations';
import { hasDollarValue } from '@/bot/detail/dollarProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useBotStatusText } from '@/bot/screens/card/BotCardHeader';
import { botCoinOf } from '@/bot/views/botName';
import { Tags } from '@/bot/views/Tags';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { SwitchTabBar, SwitchTabItem } from '@/component/tabs/SwitchTabBar';
import { coinName } from '@/market/pair/coinName';

export interface UnitProps {
  /** Show amounts in dollars instead of the bot's own coin. */
  inDollars: boolean;
  onUnit: (inDollars: boolean) => void;
}

/** State and tags of a bot, with a switch for the unit of its amounts. */
export const BotStateRow = ({ bot, inDollars, onUnit }: UnitProps & { bot: ExchangeOrder }) => {
  const style = useStyle(styles);
  // `true`: leaves out that the bot waits for its trigger price, as a tip on the card below says so.
  const statusText = useBotStatusText(bot, true);
  return (
    <View style={style.row}>
      <IconCoinMarket target={botCoinOf(bot)} size={32} isLeverage={bot.isLeverage} />
      <View style={style.texts}>
        <Text style={style.status}>{statusText}</Text>
        <View style={style.tags}>
          <Tags tags={tagsOf(bot)} />
        </View>
      </View>
      {hasDollarValue(bot) && (
        <SwitchTabBar
          leftTitle={coinName(bot.quote)}
          rightTitle="USDT"
          value={inDollars ? SwitchTabItem.right : SwitchTabItem.left}
          onSelected={(selectedTab) => onUnit(selectedTab === SwitchTabItem.right)}
          style={style.units}
        />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 4 },
  status: { ...font.label, color: t.secondary },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 4 },
  units: { width: 120 },
}));

import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isTrading } from '@/bot/card/botState';
import { useChangedInvestments } from '@/bot/change/adjust/changedInvestments';
import { isFullyHedgingByOrder } from '@/bot/futuresGrid/orderMode';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { coinName } from '@/market/pair/coinName';
import { useStateFromLocalStorage, ValueType } from '@/network/store/useStateFromLocalStorage';

interface TipProps {
  bot: ExchangeOrder;
  text: string;
  /** Storage key of the dismissal, shared by all bots. */
  storageKey: string;
  /** Stored value after the dismissal. */
  dismissedValue?: string;
}

/** A tip with two buttons: one hides it for good, the other opens the records of the investment. */
const InvestmentTip = ({ bot, text, storageKey, dismissedValue = '1' }: TipProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { value, isInitialized, setValue } = useStateFromLocalStorage<string>({
    key: storageKey,
    valueType: ValueType.string,
  });
  if (!isInitialized || value === dismissedValue) return null;
  return (
    <View style={style.tip}>
      <Text style={style.text}>{text}</Text>
      <View style={style.buttons}>
        <TouchableOpacity role="button" onPress={() => setValue(dismissedValue)} style={style.button}>
          <Text style={style.buttonText}>{st('got_it_title')}</Text>
        </TouchableOpacity>
        <TouchableOpacity
          role="button"
          onPress={() => navigate('GridFuturesFundRecordPage', { order: bot, screen: 'Position' })}
          style={style.button}
        >
          <Text style={style.buttonText}>{st('trade_wallet_account_transfer_pending_button_ok')}</Text>
        </TouchableOpacity>
      </View>
    </View>
  );
};

/** Dismissible tips about a futures grid's money, such as why its investment differs from the paid amount. */
export const InvestmentTips = ({ bot }: Pick<TipProps, 'bot'>) => {
  const st = useStr();
  // An adjustment of the range has changed the investment.
  const isChanged = useChangedInvestments().has(bot.id);
  const {
    // Coin that the user has paid in. The server converts it into the quote coin, possibly not before the trigger price.
    invest_coin: investCoin,
  } = bot.exchangeGridV4FuturesOrder ?? {};
  if (!bot.isRunning) return null;
  // A starting grid has exchanged nothing yet, and has no position with funding fees.
  const hasStarted = isTrading(bot);
  return (
    <>
      {isFullyHedgingByOrder(bot) && hasStarted && (
        <InvestmentTip
          bot={bot}
          text={st('fully_hedging_bubble_tips_detail')}
          storageKey="FULLY_HEDGING_BUBBLE_TIP_SHOW"
          // This key stores whether to show the tip.
          dismissedValue="false"
        />
      )}
      {isChanged && (
        <InvestmentTip
          bot={bot}
          text={st('grid_futures_adjust_params_invest_change_tips')}
          storageKey="KEY_GRID_FUTURES_ADJUST_PARAMS_INVEST_CHANGE"
        />
      )}
      {investCoin && investCoin !== bot.quote && hasStarted && (
        <InvestmentTip
          bot={bot}
          text={st('grid_futures_open_position_agent_order_card_tips', {
            investCoin,
            quote: coinName(bot.quote),
          })}
          storageKey="KEY_GRID_FUTURES_SERVER_SIDE_INVEST_U"
        />
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  tip: { paddingHorizontal: 8, paddingTop: 8, borderRadius: corner.control, backgroundColor: t.fill },
  text: { ...font.label, color: t.secondary },
  buttons: { flexDirection: 'row', gap: 24 },
  button: { minWidth: 44, minHeight: 44, justifyContent: 'center' },
  buttonText: { ...font.label, fontWeight: '600', color: t.accent },
}));

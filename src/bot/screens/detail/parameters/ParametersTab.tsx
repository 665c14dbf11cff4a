import { ScrollView } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { hidesRanges, isLed } from '@/bot/card/pageOfBot';
import type { ParameterRow, TabProps } from '@/bot/detail/BotDetail';
import { useRoundSignal } from '@/bot/martingale/useRoundSignal';
import { actionsOf } from '@/bot/screens/change/actions/actionsOf';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { leaderParameters } from '@/bot/screens/detail/copied/copyParameters';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { Parameter } from './Parameter';

/** What a bot was told to do. What can be changed while it runs leads to where that is done. */
export const ParametersTab = ({ bot, isVisible }: TabProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const symbol = useSymbolWithDefault(bot.symbol);
  const { listed } = useRoundSignal(bot, isVisible);
  // A bot within a copy follows its leader: its user can't change it.
  const canChange = bot.isRunning && !isLed(bot);
  const actions = canChange ? actionsOf(bot) : [];
  const told = detailOf(bot).parameters?.(bot, symbol, listed) ?? [];
  // Where a leader hides the settings, only those are shown that the user can change. A hedge hides its ranges alone.
  const isSecret = hidesRanges(bot) && !bot.exchangeGridV4FuturesHedgeGridOrder;
  const secret = { title: st('word_settings'), value: st('share_grid_prviacy_option') };
  const rows: ParameterRow[] = [
    ...(isSecret ? [secret, ...told.filter(({ action }) => action !== undefined)] : told),
    ...(bot.exchangeCopyBotOrder ? [] : leaderParameters(bot)),
  ];
  return (
    <ScrollView contentContainerStyle={style.page}>
      {rows.map(({ title, value, action, onPress, onOpen }) => {
        const change = actions.find(({ key }) => key === action);
        const press = onOpen ?? (canChange ? (onPress ?? (change && (() => change.run(bot)))) : undefined);
        return <Parameter key={title} title={title} value={value} onPress={press} />;
      })}
    </ScrollView>
  );
};

const styles = createStyles(() => ({ page: { padding: 16 } }));

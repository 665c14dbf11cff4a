import { ScrollView } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { areRangesHidden, canBeChanged } from '@/bot/card/pageOfBot';
import type { ParameterRow, TabProps } from '@/bot/detail/BotDetail';
import { useMarketSignals } from '@/bot/martingale/useMarketSignals';
import { botActionsFor } from '@/bot/screens/change/actions/botActionsFor';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { leaderParameters } from '@/bot/screens/detail/copied/copyParameters';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { Parameter } from './Parameter';

/** Settings of a bot. Tapping one that can be changed opens its sheet. */
export const ParametersTab = ({ bot, isVisible }: TabProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const symbol = useSymbolWithDefault(bot.symbol);
  // Market signals that can start the rounds of a martingale.
  const { listed } = useMarketSignals(bot, isVisible);
  const canChange = canBeChanged(bot);
  const actions = canChange ? botActionsFor(bot) : [];
  const allParameters = detailOf(bot).parameters?.(bot, symbol, listed) ?? [];
  // Leaders can hide the settings of their bots from followers, who then see only those that they can change. This doesn't apply
  // to hedges, which hide just the price ranges in their rows, and to copy bots, whose rows are the follower's own settings.
  const areSettingsHidden =
    areRangesHidden(bot) && !bot.exchangeGridV4FuturesHedgeGridOrder && !bot.exchangeCopyBotOrder;
  const hiddenNotice = { title: st('word_settings'), value: st('share_grid_prviacy_option') };
  const rows: ParameterRow[] = [
    ...(areSettingsHidden
      ? [hiddenNotice, ...allParameters.filter(({ action }) => action !== undefined)]
      : allParameters),
    // The parameters of copy bots already contain their leader.
    ...(bot.exchangeCopyBotOrder ? [] : leaderParameters(bot)),
  ];
  const pressHandlerOf = ({ action, onPress, onOpen }: ParameterRow) => {
    // `onOpen` only shows details, so it is also available if nothing can be changed.
    if (onOpen) return onOpen;
    if (!canChange) return undefined;
    if (onPress) return onPress;
    const changeAction = actions.find(({ key }) => key === action);
    return changeAction && (() => changeAction.run(bot));
  };
  return (
    <ScrollView contentContainerStyle={style.page}>
      {rows.map((row) => (
        <Parameter key={row.title} title={row.title} value={row.value} onPress={pressHandlerOf(row)} />
      ))}
    </ScrollView>
  );
};

const styles = createStyles(() => ({ page: { padding: 16 } }));

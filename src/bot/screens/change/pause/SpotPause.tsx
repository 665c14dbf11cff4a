/*
 * Shows the sheet that pauses a spot grid, with the current price and the coins that the bot
 * keeps. It offers neither a trigger price nor a choice of stops and loads no preview; the request
 * is sent when the user presses the button.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { isPaused } from '@/bot/card/botState';
import { pauseSpotGrid } from '@/bot/change/pause/pauseSpotGrid';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { ParamsList } from '@/component/row/ParamsList';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { pausedBalanceText } from './pausedBalanceText';

/** Pauses a spot grid and keeps its coins. */
const SpotPause = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(order.symbol);
  // The balance takes two lines, the base coin with the precision of the pair and the quote coin
  // with 8 decimals. It has no value if the order has no running spot grid.
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_pause_title')}
      action={st('bot_pause')}
      alreadyDoneText={isPaused(order) && st('grid_position_pause_succeeded')}
      onSend={() => pauseSpotGrid(order)}
    >
      <ParamsList
        data={[
          currentPriceRow(order, symbol),
          { title: st('running_resume_holds'), value: pausedBalanceText(order, symbol, num) },
        ]}
      />
      <Notes notes={[{ text: st('bot_pause_spot_text') }]} />
    </ChangeSheet>
  );
};
export default SpotPause;

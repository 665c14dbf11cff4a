/*
 * Shows the sheet that resumes a paused spot grid, with its range, the current price and the coins
 * it holds. Unlike the sheet for futures grids, it requests no preview and has no confirmation of
 * its own, so pressing the button leads straight to `resumeSpotGrid`.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { isPaused } from '@/bot/card/botState';
import { resumeSpotGrid } from '@/bot/change/pause/pauseSpotGrid';
import { runningGridOf } from '@/bot/grid/runningGrid';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { botRangeText } from '@/bot/screens/components/rangeText';
import { ParamsList } from '@/component/row/ParamsList';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { pausedBalanceText } from './pausedBalanceText';

/** Resumes a paused spot grid. */
const GridOrderResume = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(order.symbol);
  // Can be `undefined`. The range then has no value, and neither has the balance, as
  // `pausedBalanceText` does the same lookup; the sheet itself still renders.
  const grid = runningGridOf(order);
  // The check for `alreadyDoneText` is the reverse of the one in the pause sheet: here a bot that
  // is not paused counts as done.
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('running_resume_title')}
      action={st('running_resume_button')}
      alreadyDoneText={!isPaused(order) && st('running_resume_done')}
      onSend={() => resumeSpotGrid(order)}
    >
      <ParamsList
        data={[
          {
            title: st('bot_grid_confirm_range'),
            value: grid && botRangeText(order, num, symbol, grid.low, grid.high),
          },
          currentPriceRow(order, symbol),
          { title: st('running_resume_holds'), value: pausedBalanceText(order, symbol, num) },
        ]}
      />
      <Notes notes={[{ text: st('running_trades_note') }]} />
    </ChangeSheet>
  );
};
export default GridOrderResume;

/*
 * Asks for confirmation to start a waiting futures grid at once, showing its trigger price, the
 * current price and both stops for comparison. The latest price decides which stops count as
 * reached, and that one list feeds both the warning and, through `getNamedStops`, the request.
 * What is sent thus follows what the user was warned about, not a new look at the price at the
 * tap. If the grid stops waiting while the sheet is open, the sheet receives a text for that.
 */
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { isAwaitingTrigger } from '@/bot/card/botState';
import { conflictingStops, startNow } from '@/bot/change/start/startFuturesGrid';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { useStopTexts } from '@/bot/screens/change/stops/useStopTexts';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { reportOutcome } from '@/change/reportOutcome';
import { useSettledValue } from '@/change/useSettledValue';
import { ParamsList } from '@/component/row/ParamsList';
import { priceFormat } from '@/market/pair/priceFormat';
import { useLatestPrice } from '@/market/ticker/latestPrice';

/** Starts a waiting futures grid immediately, and removes the stops that would end it at once. */
const GridFuturesConditionStartNowClearTpslSheet = ({
  order,
  grid,
  displayedPair,
  onDone,
}: FuturesGridFormProps) => {
  const st = useStr();
  const num = useNum();
  const stops = useStopTexts(order);
  // Evaluated on each render, so the list can grow or shrink while the sheet is open. An empty
  // list leaves out the warning.
  const reachedStops = conflictingStops(order, useLatestPrice(order));
  /** The stops that the warning named, even if the price reaches another one right before the tap. */
  const getNamedStops = useSettledValue(reachedStops, { displayedText: reachedStops.join() });
  // Any name other than 'stop-loss' is shown as the take-profit, so a further kind of stop would
  // need its own text here.
  const names = reachedStops.map((name) => st(name === 'stop-loss' ? 'running_stop_sl' : 'word_take_profit'));
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('running_start_title')}
      action={st('running_start_title')}
      alreadyDoneText={!isAwaitingTrigger(order) && st('running_start_done')}
      onSend={() => startNow(order, getNamedStops(), reportOutcome($st('running_start_done')))}
    >
      <ParamsList
        data={[
          {
            title: st('word_trigger_price'),
            value: num(grid.conditionForUI, {
              ...priceFormat(displayedPair),
              coin: displayedPair.quoteDisplay,
            }),
          },
          currentPriceRow(order, displayedPair, grid.mode),
          { title: st('word_take_profit'), value: stops.tp },
          { title: st('running_stop_sl'), value: stops.sl },
        ]}
      />
      <Notes
        notes={[
          names.length > 0 && {
            text: st('running_start_stops_reached', { stops: names.join(', ') }),
            isWarning: true,
          },
        ]}
      />
    </ChangeSheet>
  );
};
export default GridFuturesConditionStartNowClearTpslSheet;

import type { ComponentProps } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { type GridFuturesTrend, GridStopType, isPriceStop } from '@/base/trade/orderTypes';
import { getTPOrSLStr } from '@/bot/futuresGrid/fieldTexts';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import { stopLevelFieldValue } from '@/bot/grid/stopKinds';
import { GridFuturesTPSLSetContainer } from '@/bot/screens/components/stops/GridFuturesTPSLSetContainer';
import { emptyDraft, type StopDraft, type StopSide } from '@/bot/screens/components/stops/stopDraft';
import { stopProblem, type StopSubject } from '@/bot/screens/components/stops/stopProblem';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { useStopLossRequest } from '@/bot/screens/create/components/stopLossRequest';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

// "Stop" stands for both take-profit and stop-loss here: prices or profits at which a bot closes. A stop has two forms. While the
// user edits it in a sheet, it is a `StopDraft`, with the text of each field. The sheet returns a `StopResult` for the request.

/** Stops of a new bot. */
export interface FuturesStopsValue {
  takeProfit?: StopResult;
  stopLoss?: StopResult;
}

/** `limit`: limit price of the closing order. Without one, the bot closes at the market price. */
const levelOf = (text: string, limit = ''): StopDraft['level'] => ({
  value: text,
  closesAt: limit ? 'limit' : 'market',
  limit,
});

/** Converts a stop back into a draft, so that the user can edit it again. */
const draftOf = (side: StopSide, stop?: StopResult): StopDraft => {
  const empty = emptyDraft(side);
  if (!stop) return empty;
  const { stop_type, price, delay = '', limitPrice, limitHighPrice } = stop;
  // Losses are negative in a stop. The draft has an unsigned level, and `isLoss`.
  const signedLevel = stopLevelFieldValue(stop_type, price);
  return {
    ...empty,
    // The draft has one kind for both price stops. Its `level` contains the limit price.
    kind: isPriceStop(stop_type) ? GridStopType.price : stop_type,
    level: levelOf(price && signedLevel.abs().toFixed(), limitPrice),
    // Neutral grids have an upper and a lower stop-loss price.
    high: levelOf(stop.stopLossHigh ?? '', limitHighPrice),
    isLoss: price ? signedLevel.isNegative() : empty.isLoss,
    isDelayed: delay !== '',
    delay,
    sellModel: stop.lossStopSellModel ?? stop.profitStopSellModel ?? empty.sellModel,
  };
};

/** Error text of the first stop that is invalid for the bot's settings and the current price, which `subject` contains. */
export const stopsProblem = (
  { takeProfit, stopLoss }: FuturesStopsValue,
  subject: Omit<StopSubject, 'side'>,
): string | undefined =>
  (takeProfit && stopProblem(draftOf('tp', takeProfit), { ...subject, side: 'tp' })) ??
  (stopLoss && stopProblem(draftOf('sl', stopLoss), { ...subject, side: 'sl' }));

/** A stop without a price is none: saving it removes the current one. Neutral grids can have only the upper price. */
const hasLevel = ({ price, stopLossHigh }: StopResult) => Boolean(price || stopLossHigh);

interface Props extends Pick<
  ComponentProps<typeof GridFuturesTPSLSetContainer>,
  'pair' | 'closesAtMarket' | 'offersDollars'
> {
  value: FuturesStopsValue;
  /** Called with the changed stop only. An undefined stop is removed. */
  onChange: (part: FuturesStopsValue) => void;
  /** Returns the bot's settings and prices at the time of the call. The sheet checks the stop against them on each change. */
  subject: () => Omit<StopSubject, 'side'>;
  trend: GridFuturesTrend;
  /** Pair whose prices are displayed. For coin-margined futures, it differs from the traded pair. */
  displayedPair: ExchangeSymbol;
  /** Coin of the bot's profit and payout. */
  coin: string;
}

/** Take-profit and stop-loss of a futures grid that is being created. */
export const FuturesStops = (props: Props) => {
  const { value, onChange, subject, trend, pair, displayedPair, coin, closesAtMarket, offersDollars } = props;
  const st = useStr();
  const num = useNum();
  const textOf = (type: StopSide, stop?: StopResult) =>
    stop &&
    getTPOrSLStr({
      type,
      trend,
      stopType: stop.stop_type,
      triggeredValue: stop.price,
      triggeredHighValue: stop.stopLossHigh,
      limitPrice: stop.limitPrice,
      limitHighPrice: stop.limitHighPrice,
      precision: displayedPair.precision,
      $num: num,
    });
  const open = (side: StopSide, stop: StopResult | undefined, saveStop: (stop?: StopResult) => void) =>
    // The answer is an object, as an undefined `stop` removes the current one.
    showQuestion<{ stop?: StopResult }>(presentInSheet(), ({ answer, answerWith, close }) => (
      <GridFuturesTPSLSetContainer
        subject={() => ({ ...subject(), side })}
        initial={draftOf(side, stop)}
        pair={pair}
        displayedPair={displayedPair}
        coin={coin}
        closesAtMarket={closesAtMarket}
        offersDollars={offersDollars}
        onEnterBack={(newStop) => answer({ stop: hasLevel(newStop) ? newStop : undefined })}
        onCancel={close}
        onReset={stop && answerWith({})}
      />
    )).subscribe((answerValue) => saveStop(answerValue.stop));
  const openStopLoss = () => open('sl', value.stopLoss, (stopLoss) => onChange({ stopLoss }));
  // The confirmation of the new bot has a button that leads back to its stop-loss.
  useStopLossRequest(openStopLoss);
  return (
    <>
      <ChoiceRow
        title={st('trade_take_profit')}
        value={textOf('tp', value.takeProfit)}
        onPress={() => open('tp', value.takeProfit, (takeProfit) => onChange({ takeProfit }))}
      />
      <ChoiceRow title={st('trade_stop_loss')} value={textOf('sl', value.stopLoss)} onPress={openStopLoss} />
    </>
  );
};

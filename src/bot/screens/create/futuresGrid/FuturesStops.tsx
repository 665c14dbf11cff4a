import type { ComponentProps } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { type GridFuturesTrend, GridStopType, isPriceStop } from '@/base/trade/orderTypes';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import { getTPOrSLStr } from '@/bot/futuresGrid/stopLevelTexts';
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
//
//     Stop-loss at 45,000, by a limit order at 44,900
//     StopResult: { stop_type: 'price_limit', price: '45000', limitPrice: '44900' }
//     StopDraft:  { kind: 'price', level: { value: '45000', closesAt: 'limit', limit: '44900' } }
//
//     Stop-loss at a loss of 20%
//     StopResult: { stop_type: 'profit_ratio', price: '-0.2' }
//     StopDraft:  { kind: 'profit_ratio', level: { value: '20', closesAt: 'market' }, isLoss: true }

/** Stops of a new bot. */
export interface FuturesStopsValue {
  takeProfit?: StopResult;
  stopLoss?: StopResult;
}

/** `limit`: limit price of the closing order. Without one, the bot closes at the market price. */
const levelOf = (value: string, limit = ''): StopDraft['level'] => ({
  value,
  closesAt: limit ? 'limit' : 'market',
  limit,
});

/** Converts a stop back into a draft, so that the user can edit it again. */
const draftOf = (side: StopSide, stop?: StopResult): StopDraft => {
  const empty = emptyDraft(side);
  if (!stop) return empty;
  // Despite its name, `price` can be a profit, or a negative one for a loss.
  const { stop_type, price: level, delay = '', limitPrice, limitHighPrice } = stop;
  const signedValue = stopLevelFieldValue(stop_type, level);
  return {
    ...empty,
    kind: isPriceStop(stop_type) ? GridStopType.price : stop_type,
    level: levelOf(level && signedValue.abs().toFixed(), limitPrice),
    // Neutral grids have two stop-loss prices. This is the upper one.
    high: levelOf(stop.stopLossHigh ?? '', limitHighPrice),
    isLoss: level ? signedValue.isNegative() : empty.isLoss,
    isDelayed: delay !== '',
    delay,
    // Coin of the payout. A stop-loss only has the first field, a take-profit only the second one.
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

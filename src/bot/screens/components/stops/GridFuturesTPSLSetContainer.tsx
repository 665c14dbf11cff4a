import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { GridStopType } from '@/base/trade/orderTypes';
import type { HedgePart } from '@/bot/change/stops/hedgeStops';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import { Notes } from '@/bot/screens/components/Notes';
import { useTradingFees } from '@/bot/screens/components/useTradingFees';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { StopSellModel } from '@/bot/terms';
import { type LabelledValue, ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useLatestPrice } from '@/market/ticker/latestPrice';
import { checkStop } from './checkStop';
import { confirmEndNow } from './confirmEndNow';
import { DelayFields } from './DelayFields';
import { neutralGridRows } from './neutralGridRows';
import { PayoutCoinChoice } from './PayoutCoinChoice';
import { draftResultRows } from './resultRows';
import { hasUpperAndLowerStop, isTradeCountStop, type StopDraft, stopResult } from './stopDraft';
import { StopKindTabs } from './StopKindTabs';
import { StopLevelFields } from './StopLevelFields';
import { stopProblem, type StopSubject } from './stopProblem';
import { useStopDraft } from './useStopDraft';

interface Props {
  /** Returns the current state of the bot, for validation on each change. */
  subject: () => StopSubject;
  /** Part of a hedge that the stop ends. */
  part?: { of: HedgePart; name: string; note?: string };
  initial: StopDraft;
  /** The traded pair. */
  pair: Pick<ExchangeSymbol, 'base' | 'quote'>;
  /** Displayed pair. */
  displayedPair: ExchangeSymbol;
  /** Coin of the bot's profit and payout. */
  coin: string;
  /** Further values below the fields. */
  rows?: readonly LabelledValue[];
  /** Hides the choice of a limit order, which only positions of futures grids support. */
  closesAtMarket?: boolean;
  /** The bot can pay out dollars instead of its own coin. */
  offersDollars?: boolean;
  isBusy?: boolean;
  /** Asks for confirmation of a stop that would end the bot immediately, instead of rejecting it. */
  canConfirmEnd?: boolean;
  /** Rejects a stop that equals `initial`. */
  requiresChange?: boolean;
  /** Called with the new stop. `problemNow` validates it again, as the price keeps moving. */
  onEnterBack: (result: StopResult, problemNow: () => string | undefined) => void;
  onCancel: () => void;
  /** Removes the current stop. */
  onReset?: () => void;
}

/**
 * Sheet for the take-profit or stop-loss (a "stop") of a running grid or of one that is being created. The stop ends the bot at a
 * price, or at a profit or loss: the tabs select which (`kind`).
 */
export const GridFuturesTPSLSetContainer = ({
  subject: getSubject,
  initial,
  part,
  pair,
  displayedPair,
  coin,
  rows,
  closesAtMarket = false,
  offersDollars = false,
  isBusy,
  canConfirmEnd = false,
  requiresChange = false,
  onEnterBack,
  onCancel,
  onReset,
}: Props) => {
  const st = useStr();
  const num = useNum();
  // Renders again at each price, on which `getSubject` depends.
  const latestPrice = useLatestPrice(pair);
  const fees = useTradingFees(pair);
  const subject = getSubject();
  const { draft, updateDraft } = useStopDraft(initial, subject);
  // `level` is the entered stop. For a neutral grid with two stop prices, it is the lower one, and `high` the upper one.
  const { kind, level, high, isDelayed, delay } = draft;
  const levels = hasUpperAndLowerStop(subject, kind) ? [level, high] : [level];
  // Neutral grids take their profit after a number of trades. The server has no kind for that, so it is `price`, too.
  const isTradeCount = isTradeCountStop(subject, kind);
  const isPrice = kind === GridStopType.price && !isTradeCount;

  const { side } = subject;
  const title = st(side === 'tp' ? 'word_take_profit' : 'running_stop_sl');
  const closesAtLimit = kind === GridStopType.price && levels.some(({ closesAt }) => closesAt === 'limit');
  const marketNote = side === 'tp' ? 'running_stop_tp_note' : 'running_stop_sl_note';
  const note = part?.note ?? st(closesAtLimit ? 'running_stop_limit_open_note' : marketNote);

  const check = checkStop(draft, subject, { canConfirmEnd });
  const isEmpty = !levels.some(({ value }) => value);
  const isUnchanged = () =>
    JSON.stringify(stopResult(draft, subject)) === JSON.stringify(stopResult(initial, subject));
  const submit = () => {
    // The price may have moved since the last render, so the stop is checked again.
    const latestSubject = getSubject();
    const { state } = checkStop(draft, latestSubject, { canConfirmEnd });
    const save = (options?: { canEndNow: boolean }) =>
      onEnterBack(stopResult(draft, latestSubject), () => stopProblem(draft, getSubject(), options));
    // Renders again, which shows the problem.
    if (state === 'invalid') updateDraft({});
    else if (state === 'valid') save();
    else
      confirmEndNow(title, note, latestSubject.isWaiting).subscribe((isConfirmed) => {
        if (isConfirmed) save({ canEndNow: true });
      });
  };

  const results = isPrice
    ? draftResultRows(
        draft,
        subject,
        {
          pair,
          latestPrice,
          fees,
          part: part?.of,
          paysOutDollars: offersDollars && draft.sellModel === StopSellModel.TO_USDT,
        },
        num,
      )
    : [];
  return (
    <SheetFrame
      title={part ? `${part.name} · ${title}` : title}
      onClose={onCancel}
      actions={[
        ...(onReset ? [{ text: st('running_stop_remove'), onPress: onReset, disabled: isBusy }] : []),
        {
          text: st(side === 'tp' ? 'running_stop_tp_button' : 'running_stop_sl_button'),
          onPress: submit,
          loading: isBusy,
          disabled: isEmpty || check.state === 'invalid' || (requiresChange && isUnchanged()),
        },
      ]}
    >
      <VerticalStack>
        <StopKindTabs {...{ kind, subject }} onChange={updateDraft} />
        <StopLevelFields
          {...{ draft, subject, displayedPair, coin }}
          onChange={updateDraft}
          hasLimit={!closesAtMarket}
          isError={check.state !== 'valid'}
        />
        <Notes notes={[check.text !== undefined && { text: check.text, isWarning: true }]} />
        {/* Next to the fields, as the keyboard covers the lower part of the sheet. */}
        {results.length > 0 && <ParamsList data={results} />}
        <DelayFields isDelayed={isDelayed} delay={delay} onChange={updateDraft} />
        {offersDollars && (
          <PayoutCoinChoice
            coin={coin}
            chosen={draft.sellModel}
            onChoose={(sellModel) => updateDraft({ sellModel })}
          />
        )}
        {isTradeCount && subject.neutral && (
          <ParamsList data={neutralGridRows(subject.neutral, level.value, { displayedPair, coin })} />
        )}
        <ParamsList data={rows ?? []} />
        <Notes notes={[{ text: note }]} />
      </VerticalStack>
    </SheetFrame>
  );
};

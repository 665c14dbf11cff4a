import { useRef } from 'react';
import type { TextInput } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { GridStopType, ProfitStop } from '@/base/trade/orderTypes';
import type { HedgePart } from '@/bot/change/stops/hedgeStops';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import { profitStops } from '@/bot/grid/stopKinds';
import { Notes } from '@/bot/screens/components/Notes';
import { useTradingFees } from '@/bot/screens/components/useTradingFees';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { StopSellModel } from '@/bot/terms';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { useEffectOnce } from '@/component/hooks/timing';
import { type LabelledValue, ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useLatestPrice } from '@/market/ticker/latestPrice';
import { confirmEndNow, endsNowText } from './confirmEndNow';
import { DelayFields } from './DelayFields';
import { neutralGridRows } from './neutralGridRows';
import { PayoutCoinChoice } from './PayoutCoinChoice';
import { draftResultRows } from './resultRows';
import { SignButton } from './SignButton';
import {
  emptyLevel,
  hasUpperAndLowerStop,
  isTradeCountStop,
  type StopDraft,
  type StopKind,
  stopResult,
} from './stopDraft';
import { StopPrice } from './StopPrice';
import { relativeDistanceTo, stopProblem, type StopSubject } from './stopProblem';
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
  canEndNow?: boolean;
  /** Rejects a stop that equals `initial`. */
  requiresChange?: boolean;
  /** Called with the new stop. `problemNow` validates it again, as the price keeps moving. */
  onEnterBack: (result: StopResult, problemNow: () => string | undefined) => void;
  onCancel: () => void;
  /** Removes the current stop. */
  onReset?: () => void;
}

const stopKinds = [GridStopType.price, ...Object.values(ProfitStop)];

/**
 * Sheet for the take-profit or stop-loss (a "stop") of a running grid or of one that is being created. The stop ends the bot at a
 * price, or at a profit or loss: the tabs select which (`kind`).
 */
export const GridFuturesTPSLSetContainer = (props: Props) => {
  const {
    initial,
    part,
    pair,
    displayedPair,
    coin,
    rows = [],
    closesAtMarket = false,
    offersDollars = false,
    isBusy,
    canEndNow = false,
    requiresChange = false,
    onEnterBack,
    onCancel,
    onReset,
  } = props;
  const st = useStr();
  const num = useNum();
  // Renders again at each price, on which `subject` depends.
  const latestPrice = useLatestPrice(pair);
  const fees = useTradingFees(pair);
  const subject = props.subject();
  const { draft, updateDraft } = useStopDraft(initial, subject);
  // `level` is the entered stop. For a neutral grid with two stop prices, it is the lower one, and `high` the upper one.
  const { kind, level, high, isLoss, isDelayed, delay } = draft;
  const { side } = subject;
  const title = st(side === 'tp' ? 'word_take_profit' : 'running_stop_sl');
  // Only neutral grids have an upper and a lower stop-loss, or a take-profit after a number of trades.
  const hasTwoLevels = hasUpperAndLowerStop(subject, kind);
  const isTradeCount = isTradeCountStop(subject, kind);
  const hasPriceFields = kind === GridStopType.price && !isTradeCount;
  const firstField = useRef<TextInput>(null);
  useEffectOnce(() => firstField.current?.focus());
  /** Prevents saving. With `canEndNow`, a stop that would end the bot immediately only shows a warning. */
  const rejection = stopProblem(draft, subject, { canEndNow });
  /** The stop can be saved, but would end the bot immediately. The sheet then shows a warning. */
  const endsNow = rejection === undefined && stopProblem(draft, subject) !== undefined;
  const errorText = rejection ?? (endsNow ? endsNowText(subject.isWaiting) : undefined);
  /**
   * Saves the stop. Validates it again before, as the price may have moved since the last render. If the only problem is that the
   * stop would end the bot immediately, the user can confirm that.
   */
  const submit = () => {
    const latest = props.subject();
    const anyProblem = () => stopProblem(draft, props.subject());
    /** Ignores that the stop would end the bot immediately. */
    const otherProblem = () => stopProblem(draft, props.subject(), { canEndNow: true });
    if (anyProblem() === undefined) {
      onEnterBack(stopResult(draft, latest), anyProblem);
      return;
    }
    const canConfirm = canEndNow && otherProblem() === undefined;
    if (!canConfirm) {
      // Renders again, which shows the problem.
      updateDraft({});
      return;
    }
    confirmEndNow(title, note, latest.isWaiting).subscribe((isConfirmed) => {
      if (isConfirmed) onEnterBack(stopResult(draft, latest), otherProblem);
    });
  };
  const levels = hasTwoLevels ? [level, high] : [level];
  const isEmpty = !levels.some(({ value }) => value);
  const isUnchanged = () =>
    JSON.stringify(stopResult(draft, subject)) === JSON.stringify(stopResult(initial, subject));
  const fieldOf = (stopKind: StopKind) => {
    if (stopKind !== GridStopType.price) {
      const { label, precision, unit = coin } = profitStops[stopKind].field;
      return { label: st(label), precision, suffix: unit };
    }
    return isTradeCountStop(subject, stopKind)
      ? { label: st('running_stop_by_trades'), precision: 0, suffix: st('trade_wallet_hot_card_txs') }
      : { label: st('word_price') };
  };
  const priceFieldProps = {
    side,
    precision: displayedPair.precision,
    coin: displayedPair.quoteDisplay,
    hasLimit: !closesAtMarket,
  };
  const labelOf = (text: string) => `${text} (${displayedPair.quoteDisplay})`;
  const distanceText = ({ value }: StopDraft['level']) => {
    const distance = relativeDistanceTo(value, subject);
    if (distance === undefined) return undefined;
    // While the bot waits for its trigger price, stops are compared with that price.
    const comparison = st(
      subject.isWaiting ? 'trade_compare_with_tri_price' : 'trade_compare_with_cur_price',
    );
    return `${comparison}${num(distance, { style: 'percent', precision: 2, sign: 'always' })}`;
  };
  const results = hasPriceFields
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
  const closesAtLimit = kind === GridStopType.price && levels.some(({ closesAt }) => closesAt === 'limit');
  const marketNote = side === 'tp' ? 'running_stop_tp_note' : 'running_stop_sl_note';
  const note = part?.note ?? st(closesAtLimit ? 'running_stop_limit_open_note' : marketNote);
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
          disabled: isEmpty || rejection !== undefined || (requiresChange && isUnchanged()),
        },
      ]}
    >
      <VerticalStack>
        <SliderTopBar
          items={stopKinds.map((name) => ({ title: fieldOf(name).label }))}
          index={stopKinds.indexOf(kind)}
          onSelected={(index) =>
            updateDraft({
              kind: stopKinds[index] ?? GridStopType.price,
              level: emptyLevel,
              high: emptyLevel,
              // Prices have no sign, but profits need one: without it, a stop-loss would end the bot at a profit.
              isLoss: side === 'sl',
            })
          }
        />
        {hasPriceFields ? (
          <>
            {hasTwoLevels && (
              <StopPrice
                {...priceFieldProps}
                ref={firstField}
                label={labelOf(st('running_stop_upper'))}
                distance={distanceText(high)}
                level={high}
                onChange={(next) => updateDraft({ high: next })}
              />
            )}
            <StopPrice
              {...priceFieldProps}
              ref={hasTwoLevels ? undefined : firstField}
              label={labelOf(st(hasTwoLevels ? 'running_stop_lower' : 'word_price'))}
              distance={distanceText(level)}
              level={level}
              onChange={(next) => updateDraft({ level: next })}
            />
          </>
        ) : (
          <TradeInputV2
            {...fieldOf(kind)}
            ref={firstField}
            value={level.value}
            onTextChanged={(value) => updateDraft({ level: { ...emptyLevel, value } })}
            prefix={
              !isTradeCount && (
                <SignButton isMinus={isLoss} onPress={() => updateDraft({ isLoss: !isLoss })} />
              )
            }
            isError={errorText !== undefined}
          />
        )}
        <Notes notes={[errorText !== undefined && { text: errorText, isWarning: true }]} />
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
        <ParamsList data={rows} />
        <Notes notes={[{ text: note }]} />
      </VerticalStack>
    </SheetFrame>
  );
};

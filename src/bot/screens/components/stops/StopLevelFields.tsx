/*
 * Chooses the input fields that fit the kind of a stop and turns each edit into a partial change
 * of the draft, which the caller merges. Three cases are tested in a fixed order: a number of
 * trades, then a signed profit, and what remains is one or two prices. Trade counts and profits
 * share the same basic field, whereas prices go through `StopPrice`, which also handles the
 * closing order.
 */
import { useRef } from 'react';
import type { TextInput } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { GridStopType } from '@/base/trade/orderTypes';
import { profitStops } from '@/bot/grid/stopKinds';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { useEffectOnce } from '@/component/hooks/timing';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SignButton } from './SignButton';
import {
  emptyLevel,
  hasUpperAndLowerStop,
  isTradeCountStop,
  type StopDraft,
  type StopKind,
} from './stopDraft';
import { StopPrice } from './StopPrice';
import { relativeDistanceTo, type StopSubject } from './stopProblem';

/** Name of a kind of stops, for its tab and its field. */
export const stopKindTitle = (kind: StopKind, subject: StopSubject): PlainMessageId => {
  // Has to come first: a stop after a number of trades also has the kind `price`, so the next line
  // would call it a price.
  if (isTradeCountStop(subject, kind)) return 'running_stop_by_trades';
  return kind === GridStopType.price ? 'word_price' : profitStops[kind].field.label;
};

interface Props {
  draft: StopDraft;
  subject: StopSubject;
  onChange: (changes: Partial<StopDraft>) => void;
  displayedPair: ExchangeSymbol;
  /** Coin of the bot's profit. */
  coin: string;
  /** The user can choose a limit order for closing at a price. */
  hasLimit: boolean;
  isError: boolean;
}

/** Fields for the level at which a bot ends: one or two prices, a number of trades, or a profit. The first one gets the focus. */
export const StopLevelFields = ({
  draft,
  subject,
  onChange,
  displayedPair,
  coin,
  hasLimit,
  isError,
}: Props) => {
  const st = useStr();
  const num = useNum();
  // Each case below attaches this ref to exactly one field, the topmost, so the focus on opening
  // works for every kind.
  const firstField = useRef<TextInput>(null);
  useEffectOnce(() => firstField.current?.focus());
  const { kind, level, high, isLoss } = draft;

  const numberFieldProps = {
    label: st(stopKindTitle(kind, subject)),
    value: level.value,
    // Starts from `emptyLevel`, so no order type or limit price is carried along with a trade
    // count or profit.
    onTextChanged: (value: string) => onChange({ level: { ...emptyLevel, value } }),
    isError,
  };
  if (isTradeCountStop(subject, kind))
    return (
      <TradeInputV2
        {...numberFieldProps}
        ref={firstField}
        precision={0}
        suffix={st('trade_wallet_hot_card_txs')}
      />
    );
  if (kind !== GridStopType.price) {
    // A kind without a unit of its own is measured in the bot's coin. The sign is not part of the
    // text: the button changes `isLoss` and leaves the number as it is.
    const { precision, unit = coin } = profitStops[kind].field;
    return (
      <TradeInputV2
        {...numberFieldProps}
        ref={firstField}
        precision={precision}
        suffix={unit}
        prefix={<SignButton isMinus={isLoss} onPress={() => onChange({ isLoss: !isLoss })} />}
      />
    );
  }

  const hasTwoPrices = hasUpperAndLowerStop(subject, kind);
  const { precision, quoteDisplay } = displayedPair;
  const labelOf = (text: string) => `${text} (${quoteDisplay})`;
  // Without a distance the result is undefined, and `StopPrice` then shows no note below the
  // field.
  const distanceText = ({ value }: StopDraft['level']) => {
    const distance = relativeDistanceTo(value, subject);
    if (distance === undefined) return undefined;
    // While the bot waits for its trigger price, stops are compared with that price.
    const comparison = st(
      subject.isWaiting ? 'trade_compare_with_tri_price' : 'trade_compare_with_cur_price',
    );
    return `${comparison}${num(distance, { style: 'percent', precision: 2, sign: 'always' })}`;
  };
  // Shared by both prices. The upper one edits `high` and the lower one `level`, which is also the
  // only price if there is just one.
  const priceFieldProps = { side: subject.side, precision, coin: quoteDisplay, hasLimit };
  return (
    <>
      {hasTwoPrices && (
        <StopPrice
          {...priceFieldProps}
          ref={firstField}
          label={labelOf(st('running_stop_upper'))}
          distance={distanceText(high)}
          level={high}
          onChange={(next) => onChange({ high: next })}
        />
      )}
      <StopPrice
        {...priceFieldProps}
        ref={hasTwoPrices ? undefined : firstField}
        label={labelOf(st(hasTwoPrices ? 'running_stop_lower' : 'word_price'))}
        distance={distanceText(level)}
        level={level}
        onChange={(next) => onChange({ level: next })}
      />
    </>
  );
};

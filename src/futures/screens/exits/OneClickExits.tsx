/*
 * Lets the user define a take-profit and a stop-loss by price, percentage, profit or trailing
 * distance. `useOneClickExits` holds the typed text and the slippage of both sides, and derives
 * from them the settings in `chosen`. For display, `figuresOf` converts the typed entry into a
 * rate of return and computes the other figures from that rate. `useExitError` checks `chosen`
 * against the limits, and an error on either side disables the save button. The caller owns the
 * form state and passes it in, so it can read `chosen` when `onSave` is called.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { CheckBox } from '@/component/choice/CheckBox';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { openSlippageSheet } from '@/trade_api/views/SlippageSheet';
import { type ExitMode, TPSLUtils } from '../../exit/TPSLUtils';
import { SimpleFuturesTPSLProcessor } from '../../oneClick/SimpleFuturesTPSLProcessor';
import type { TPSLLimit } from '../../oneClick/TPSLLimiter';
import { settingOf, type TPOrSLParams, type TPSLParams } from '../../oneClick/TPSLParams';
import { ExitFields } from './ExitFields';
import { oneClickSideOf, type TypedExit, typedExitOf } from './oneClickSide';

/** What a form has to know of the position that is there, or will be. Prices are those that the user sees. */
export interface ExitTermsOfOneClick {
  symbol: ExchangeSymbol;
  /** The coin of the margin, as it is shown. */
  coin: string;
  /** The money under it, of which returns are parts. */
  invest: Numeric;
  /**
   * This and the latest price may be missing: the sheet then shows '--'.
   */
  entryPrice?: Numeric;
  latestPrice?: Numeric;
  /**
   * Return at a price, as a signed fraction of `invest`: 0.1 is a gain of a tenth, -0.1 a loss of
   * a tenth.
   */
  rateAt: (price: string) => SafeDecimal;
  /**
   * The reverse of `rateAt`: takes the signed fraction and gives the price. The result is rounded
   * to the symbol's precision before it is displayed.
   */
  priceAt: (rate: SafeDecimal) => SafeDecimal;
}

/**
 * The form keys its sides by `tp` and `sl`, but the settings in `chosen` by `profit` and `loss`.
 */
const names = { tp: 'profit', sl: 'loss' } as const;

/** All ways to say where to close, each reckoned from what was typed. */
const figuresOf = (mode: ExitMode, typed: TypedExit, terms: ExitTermsOfOneClick) => {
  const { symbol, coin, invest, rateAt, priceAt } = terms;
  // Percentages are typed and displayed without a sign for a loss, so the side supplies it.
  // Profits carry their own sign.
  const sign = mode === 'tp' ? 1 : -1;
  const { by, text } = typed;
  // Empty text counts as 0, thus as not set. A trailing exit has no fixed target: its text is a
  // callback distance, from which no price or profit can be derived here.
  const isSet = Number(text) !== 0 && by !== 'trailing';
  // Signed fraction of `invest`. For a stop-loss, '5' percent gives 5 / 100 × -1 = -0.05. With 200
  // invested, a typed profit of '-10' gives the same -0.05.
  const rate = () => {
    if (by === 'price') return rateAt(text);
    return by === 'percent' ? new SafeDecimal(text).div(100).times(sign) : new SafeDecimal(text).div(invest);
  };
  // `rate` may divide by `invest`, so it runs only if that is above zero. Otherwise the figures
  // that weren't typed stay empty.
  const known = isSet && Number(invest) > 0 ? rate() : undefined;
  const profit = known?.times(invest).toDecimalPlaces(getFuturesCoinPrecision(coin));
  // The figure that the user is typing is returned as typed. Rounding or reformatting it would
  // change the text under the cursor, such as '1.' to '1'. The others follow from the rate: with
  // 200 invested, a take-profit of '10' percent gives a rate of 0.1 and a profit of 20.
  return {
    rate: known,
    triggerPrice:
      by === 'price' ? text : known ? priceAt(known).toDecimalPlaces(symbol.precision).toFixed() : '',
    percent: by === 'percent' ? text : (known?.times(100).times(sign).toDecimalPlaces(2).toFixed() ?? ''),
    profit: by === 'profit' ? text : (profit?.toFixed() ?? ''),
    gain: profit,
  };
};

/** What the user has typed for both sides, and what that comes to. */
export const useOneClickExits = (exits: TPSLParams = {}, advisedSlippage?: string) => {
  // `exits` is read on the first render only. Later changes to it don't replace what the user has
  // typed.
  const [typed, setTyped] = useState<Record<ExitMode, TypedExit>>({
    tp: typedExitOf('tp', exits.profit),
    sl: typedExitOf('sl', exits.loss),
  });
  const [slippages, setSlippages] = useState<Record<ExitMode, string>>({
    tp: exits.profit?.slippage ?? '0',
    sl: exits.loss?.slippage ?? '0',
  });
  // Without a setter, this keeps the values of the first render, against which `isChanged`
  // compares.
  const [first] = useState({ typed, slippages });
  const sideOf = (mode: ExitMode): TPOrSLParams => {
    const side = oneClickSideOf(mode, typed[mode]);
    const slippage = slippages[mode];
    // A side that isn't set carries no slippage, and neither does one without a limit, for which
    // '0' stands.
    if (!side.mode || !Number(slippage)) return side;
    // Compares the values, not the strings: '0.010' equals '0.01'.
    const isAdvised = advisedSlippage !== undefined && new SafeDecimal(slippage).equals(advisedSlippage);
    return { ...side, slippage, is_ai_slippage: isAdvised };
  };
  return {
    typed,
    // `typed` is compared by identity, and `change` creates a new object each time. A side
    // therefore still counts as changed after the user types the first text again. Slippages are
    // strings, compared by content.
    isChanged: (mode: ExitMode) =>
      typed[mode] !== first.typed[mode] || slippages[mode] !== first.slippages[mode],
    // Merges into the latest state, so that several changes in one event don't overwrite each
    // other, and the parts not given, such as `from`, are kept.
    change: (mode: ExitMode, part: Partial<TypedExit>) =>
      setTyped((last) => ({ ...last, [mode]: { ...last[mode], ...part } })),
    slippages,
    advisedSlippage,
    changeSlippage: (mode: ExitMode, slippage: string) =>
      setSlippages((last) => ({ ...last, [mode]: slippage })),
    chosen: { profit: sideOf('tp'), loss: sideOf('sl') },
  };
};

interface FormProps {
  terms: ExitTermsOfOneClick;
  form: ReturnType<typeof useOneClickExits>;
  /** What each side may be, in its own unit. */
  limits: Record<ExitMode, TPSLLimit>;
}

/** Says why a side can't be set to what was typed. */
const useExitError = ({ terms, form, limits }: FormProps) => {
  const { $st, $num } = useTranslators();
  const { symbol, coin } = terms;
  return (mode: ExitMode): string | undefined => {
    const side = form.chosen[names[mode]];
    // An empty side is no error: it just isn't set.
    if (settingOf(side) === undefined) return undefined;
    const state = SimpleFuturesTPSLProcessor.getTPOrSLState(side, limits[mode]);
    if (state !== 'too_high' && state !== 'too_low') return undefined;
    const bound = state === 'too_high' ? limits[mode].max : limits[mode].min;
    // Bounds of these two modes are fractions and shown as percentages, so 0.05 appears as 5%.
    // Other bounds are amounts: a price in the quote currency, or a profit in the margin coin.
    const isShare = side.mode === 'simple_rate' || side.mode === 'simple_trailing';
    const value = isShare
      ? $num(bound ?? 0, { style: 'percent', precision: 2 })
      : `${$num(bound ?? 0, { precision: symbol.precision })} ${side.mode === 'simple_price' ? symbol.quoteDisplay : coin}`;
    return $st(state === 'too_high' ? 'exits_most' : 'exits_least', { value });
  };
};

/** One side: where it closes, and how far from there it may trade. */
export const OneClickExit = ({
  mode,
  isPart = false,
  ...props
}: FormProps & {
  mode: ExitMode;
  /** It closes less than the position: what that brings isn't what the whole would. */
  isPart?: boolean;
}) => {
  const { $st, $num } = useTranslators();
  const { terms, form } = props;
  const { symbol, coin } = terms;
  const { advisedSlippage } = form;
  const [typed, slippage] = [form.typed[mode], form.slippages[mode]];
  const change = (part: Partial<TypedExit>) => form.change(mode, part);
  // `figures` keeps the texts of the three fields. `rate` and `gain` only serve the summary of the
  // expected result.
  const { rate, gain, ...figures } = figuresOf(mode, typed, terms);
  const error = useExitError(props)(mode);
  const percent = rate && TPSLUtils.formatProfitPercent(rate.times(100), !rate.isNegative());
  // The gain is reckoned on the whole `invest`, so it is hidden for an exit that closes just a
  // part.
  const isKnown = gain !== undefined && percent !== undefined && !isPart;
  const params = {
    ...figures,
    mode,
    // Typing in a field makes it the source from which the other two are computed, since `by`
    // changes along with the text.
    changePrice: (text: string) => change({ by: 'price', text }),
    changePercent: (text: string) => change({ by: 'percent', text }),
    changeProfit: (text: string) => change({ by: 'profit', text }),
    profitInfo: {
      error: error === undefined ? undefined : { message: error },
      data: isKnown ? { profit: gain.toFixed(), increase: !gain.isNegative(), percent } : undefined,
    },
  };
  // Only a take-profit has the checkbox, but the trailing fields depend on `by` alone: a stop-loss
  // that is trailing shows them too.
  return (
    <ExitFields params={params} symbol={symbol} coin={coin} isTrailing={typed.by === 'trailing'}>
      {mode === 'tp' && (
        <CheckBox
          label={$st('track_button')}
          checked={typed.by === 'trailing'}
          onPress={(isTrailing) => change({ by: isTrailing ? 'trailing' : 'percent', text: '', from: '' })}
        />
      )}
      {typed.by === 'trailing' && (
        <>
          <TradeInputV2
            label={$st('track_callback')}
            value={typed.text}
            onTextChanged={(text) => change({ text })}
            precision={2}
            suffix="%"
            isWrong={error !== undefined}
          />
          <TradeInputV2
            label={$st('exits_trailing_from')}
            value={typed.from ?? ''}
            onTextChanged={(from) => change({ from })}
            precision={2}
            suffix="%"
          />
        </>
      )}
      <DottedUnderlineText
        value={$st('exits_slippage', {
          value: Number(slippage)
            ? $num(slippage, { style: 'percent', precision: 2 })
            : $st('exits_no_limit'),
        })}
        onPress={() =>
          openSlippageSheet({
            slippage,
            advised: advisedSlippage,
            onSave: (next) => {
              // Stores just the number. Whether it is the advised one is worked out in `sideOf`.
              form.changeSlippage(mode, next);
              return true;
            },
          })
        }
      />
    </ExitFields>
  );
};

interface Props extends FormProps {
  isBusy?: boolean;
  onSave: () => void;
  onClose: () => void;
}

/** The take-profit and stop-loss of a one-click position, or of one that is about to be opened. */
export const OneClickExits = ({ isBusy, onSave, onClose, ...props }: Props) => {
  const { $st, $num } = useTranslators();
  const { symbol, entryPrice, latestPrice } = props.terms;
  const errorOf = useExitError(props);
  // A missing price and a price of 0 are both displayed as '--'.
  const price = (value?: Numeric) =>
    Number(value) ? $num(value ?? 0, { precision: symbol.precision, subscriptZeros: true }) : '--';
  return (
    <SheetFrame
      title={$st('exits_title')}
      onClose={onClose}
      actions={[
        {
          text: $st('exits_set'),
          onPress: onSave,
          loading: isBusy,
          disabled: errorOf('tp') !== undefined || errorOf('sl') !== undefined,
        },
      ]}
    >
      <View style={{ gap: 16 }}>
        <View>
          <ParamsList
            data={[
              { title: $st('position_avg_price'), value: price(entryPrice) },
              { title: $st('exits_current'), value: price(latestPrice) },
            ]}
          />
        </View>
        <OneClickExit mode="tp" {...props} />
        <OneClickExit mode="sl" {...props} />
      </View>
    </SheetFrame>
  );
};

import { useState } from 'react';
import { Text, View } from 'react-native';
import { defer, type Observable, of } from 'rxjs';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { CheckWarning } from '@/change/checks';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckBox } from '@/component/choice/CheckBox';
import { ForwardArrow } from '@/component/icon/arrows';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { TagView } from '@/component/text/TagView';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  checkSlippageFromOrderBook,
  createSlippageCheckFlow,
  fallbackSlippage,
  type SlippageResult,
} from '@/market/depth/slippage';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { localNumber } from '@/network/number/localNumber';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type AppSwitch, GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';

/** Preferences that turn off the warnings, by kind of trade. `swap` is a conversion in the wallet. */
const warnings = {
  spot: 'enableSpotLargeOrderSlippageConfirm',
  swap: 'enableSwapSlippageConfirm',
  futures: 'enableFuturesSlippageConfirm',
  futures_close: 'enableFuturesCloseSlippageConfirm',
} as const satisfies Record<string, AppSwitch>;

/** Significant digits of inverted prices, which can have endless decimals. */
const maxDigits = 7;

/** Alternatives to a market order that move the price less. */
type Alternative = 'limit' | 'oneClick' | 'grid';

export interface SlippageWarning {
  /** Identifies the order if several are sent together. */
  title?: string;
  tradeType: keyof typeof warnings;
  /** Alternatives that the warning offers. None by default. */
  actionTypes?: readonly Alternative[];
  /** Called if the user chooses an alternative. The order is not sent. */
  onRecommendAction?: (alternative: Alternative) => void;
}

interface MarketOrder extends SlippageWarning {
  pair: { base: string; quote: string };
  side: 'BUY' | 'SELL';
  quantity: string;
  /** `base`: a quantity in the base coin; `quote`: a value in the quote coin. */
  quantityType: 'base' | 'quote';
}

const AlternativeRow = ({ alternative, onPress }: { alternative: Alternative; onPress: () => void }) => {
  const style = useStyle(styles);
  const st = useStr();
  const { secondary } = useTheme();
  return (
    <TouchableOpacity onPress={onPress} style={style.alternative}>
      <View style={style.line}>
        <Text style={style.name}>{st(`slippage_way_${alternative}`)}</Text>
        <TagView isStrong>{st('word_recommended')}</TagView>
      </View>
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

interface SheetProps {
  title?: string;
  estimate: SlippageResult;
  alternatives: readonly Alternative[];
  onCancel: () => void;
  /** `alternative` is undefined if the user continues with the market order. */
  onContinue: (isWarningDisabled: boolean, alternative?: Alternative) => void;
}

const SlippageWarningSheet = ({ title, estimate, alternatives, onCancel, onContinue }: SheetProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const locale = useLocale();
  const [isWarningDisabled, setWarningDisabled] = useState(false);
  const percent = NumberCommonUtils.toPercent(estimate.slippageRatio * 100);
  return (
    <SheetFrame
      title={title ?? st('slippage_title')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('slippage_go_on'), onPress: () => onContinue(isWarningDisabled) },
      ]}
    >
      <Text style={style.warning}>
        {st(estimate.side === 'buy' ? 'slippage_text_buy' : 'slippage_text_sell', { percent })}
      </Text>
      <ParamsList
        data={[
          { title: st('slippage_best_price'), value: localNumber(estimate.bestPrice, locale) },
          { title: st('slippage_last_price'), value: localNumber(estimate.estimatedLastPrice, locale) },
        ]}
      />
      {alternatives.length > 0 && <Text style={style.heading}>{st('slippage_ways')}</Text>}
      {alternatives.map((alternative) => (
        <AlternativeRow
          key={alternative}
          alternative={alternative}
          onPress={() => onContinue(isWarningDisabled, alternative)}
        />
      ))}
      <CheckBox
        checked={isWarningDisabled}
        onPress={setWarningDisabled}
        label={st('dont_show_dialog')}
        style={style.disableWarning}
      />
    </SheetFrame>
  );
};

/** Shows the slippage warning. Emits true if the user continues with the market order. */
const confirmSlippage = (estimate: SlippageResult, warning: SlippageWarning): Observable<boolean> => {
  const { title, tradeType, actionTypes: alternatives = [], onRecommendAction } = warning;
  return showQuestion<boolean>(
    presentInSheet(),
    ({ answer, leave }) => (
      <SlippageWarningSheet
        title={title}
        estimate={estimate}
        alternatives={alternatives}
        onCancel={leave}
        onContinue={(isWarningDisabled, alternative) => {
          if (isWarningDisabled) SetAppPreferences(warnings[tradeType], false);
          // `answer` only creates a handler, which the second call runs.
          answer(alternative === undefined)();
          if (alternative) onRecommendAction?.(alternative);
        }}
      />
    ),
    { answerIfClosed: false },
  );
};

/** Slippage may grow by this fraction of the price while the user reads the warning; more needs another warning. */
const slack = Number(fallbackSlippage);

/** Inverts the prices of coin-margined pairs, as the app displays them. Buying one coin is then selling the other. */
const toDisplayed = (estimate: SlippageResult, { base, quote }: MarketOrder['pair']): SlippageResult => {
  const pair = SymbolDataProvider.getSymbol(base, quote);
  if (!pair || !SymbolUtils.isFuturesCMSymbol(pair)) return estimate;
  const best = new SafeDecimal(1).div(estimate.bestPrice);
  const last = new SafeDecimal(1).div(estimate.estimatedLastPrice);
  return {
    ...estimate,
    side: estimate.side === 'buy' ? 'sell' : 'buy',
    bestPrice: best.toSignificantDigits(maxDigits).toFixed(),
    estimatedLastPrice: last.toSignificantDigits(maxDigits).toFixed(),
    slippageRatio: last.minus(best).abs().div(best).toNumber(),
  };
};

/**
 * Checks whether a market order would move the price by more than the default `slippageThreshold`, which is 0.5%. Emits a warning
 * to confirm, or true if there is none or the user has turned them off.
 */
export const checkSlippageWithWarning = ({
  pair,
  side,
  quantity,
  quantityType,
  ...warning
}: MarketOrder): Observable<CheckWarning | true> =>
  defer(() =>
    GetAppPreferences(warnings[warning.tradeType])
      ? createSlippageCheckFlow({
          checkSlippage: checkSlippageFromOrderBook,
          showWarning: (estimate) =>
            of<CheckWarning>({
              about: `slippage/${pair.base}/${pair.quote}`,
              size: estimate.slippageRatio,
              slack,
              // Slight warnings don't stop an order that the user has already confirmed.
              isSlight: estimate.slippageRatio <= 2 * slack,
              ask: () => confirmSlippage(toDisplayed(estimate, pair), warning),
            }),
        })({ pair, side: side === 'BUY' ? 'buy' : 'sell', quantity, quantityType })
      : of(true as const),
  );

const styles = createStyles((t) => ({
  warning: { marginBottom: 8, ...font.large, fontWeight: '600', color: t.accent },
  heading: { marginTop: 16, marginBottom: 8, ...font.body, color: t.secondary },
  alternative: {
    minHeight: 48,
    marginBottom: 8,
    paddingHorizontal: 12,
    paddingVertical: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  line: { flex: 1, flexDirection: 'row', alignItems: 'center', flexWrap: 'wrap', columnGap: 8 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  disableWarning: { marginTop: 12 },
}));

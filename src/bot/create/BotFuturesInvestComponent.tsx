/*
 * Renders the investment part of a futures bot's form: a number field, a slider, and below them
 * either the error or the estimates. The component keeps no amounts itself. Text and share come
 * from the parent, and edits go back through `onInvestChange` and `onShareChange`, so the parent
 * has to keep the two in step.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LabelInput2 } from '@/component/form/LabelInput2';
import { TradeSlider } from '@/component/slider/TradeSlider';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { localNumber } from '@/network/number/localNumber';

interface Props {
  /**
   * The field takes its decimals from `precisionCost`, and from `precision` if that is null or
   * undefined. A `precisionCost` of 0 is kept.
   */
  symbol: Pick<ExchangeSymbol, 'quoteDisplay' | 'precision' | 'precisionCost'>;
  /** As `useAmountAndShare` keeps them. */
  invest: string;
  onInvestChange: (text: string) => void;
  /**
   * Passed to the slider unchanged as its `progress`, so it has to be on the slider's scale.
   */
  share: number;
  onShareChange: (share: number) => void;
  /** With a way to change it, the leverage stands in the field. */
  leverage?: number;
  /**
   * Without it, the leverage is still displayed, but its button is disabled.
   */
  onLeveragePress?: () => void;
  /**
   * Colours the field and takes the place of both the estimates and `children`. Only undefined
   * means that there is no error: an empty text would still hide the estimates.
   */
  error?: string;
  /** The server is working out how the investment is shared out. */
  isLoading?: boolean;
  /** What the bot trades with, and what it keeps as margin. */
  estimateInvest?: string;
  estimateExtraMargin?: string;
  /** Stands in place of the line about these two. */
  children?: ReactNode;
}

/** What is invested in a futures bot: typed or drawn, with its leverage, and what becomes of it. */
export const BotFuturesInvestComponent = (props: Props) => {
  const { symbol, invest, share, leverage, onLeveragePress, error, isLoading, children } = props;
  const style = useStyle(styles);
  const theme = useTheme();
  const st = useStr();
  const locale = useLocale();
  // Displays one of the two estimates. While loading, the spinner replaces even a value that is
  // already there, as it may belong to an earlier amount. An empty field gives "--" for the same
  // reason, whatever the value is. The text "0" isn't empty, so its estimate is displayed.
  const estimate = (value?: string) => {
    if (isLoading) return <ActivityIndicator size={12} color={theme.secondary} />;
    return <Text style={style.value}>{invest && value ? localNumber(value, locale) : '--'}</Text>;
  };
  return (
    <View>
      <LabelInput2
        label={st('bot_grid_confirm_invest')}
        value={invest}
        onTextChanged={props.onInvestChange}
        precision={symbol.precisionCost ?? symbol.precision}
        tintColor={error === undefined ? undefined : theme.error}
        renderSuffixView={() => (
          <>
            <Text style={style.unit}>{symbol.quoteDisplay}</Text>
            {leverage !== undefined && (
              <TouchableOpacity
                role="button"
                aria-label={`${st('bot_leverage_title')} ${leverage}x`}
                disabled={!onLeveragePress}
                onPress={onLeveragePress}
                hitSlop={{ top: 8, bottom: 8 }}
                style={style.leverage}
              >
                <Text style={style.leverageText}>{leverage}x</Text>
              </TouchableOpacity>
            )}
          </>
        )}
      />
      <TradeSlider
        label={st('bot_grid_confirm_invest')}
        progress={share}
        onProgressChanged={props.onShareChange}
      />
      {error !== undefined && (
        <Text role="alert" style={style.error}>
          {error}
        </Text>
      )}
      {error === undefined &&
        (children ?? (
          <View style={style.line}>
            <Text style={style.text}>{st('grid_futures_real_invest_short')}</Text>
            {estimate(props.estimateInvest)}
            <Text style={style.text}>+ {st('grid_futures_es_keep_invest')}</Text>
            {estimate(props.estimateExtraMargin)}
            <Text style={style.text}>{symbol.quoteDisplay}</Text>
          </View>
        ))}
    </View>
  );
};

/**
 * Digits of equal width keep the leverage and the estimates from shifting as their numbers change.
 * The line with the estimates wraps, as long translations and amounts may not fit in one row.
 */
const styles = createStyles((t) => ({
  unit: { marginRight: 12, fontSize: 14, color: t.secondary },
  leverage: {
    height: 28,
    minWidth: 44,
    marginRight: 8,
    paddingHorizontal: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 4,
    backgroundColor: t.bgSub,
  },
  leverageText: { fontSize: 12, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 4 },
  text: { fontSize: 11, lineHeight: 16, color: t.secondary },
  value: { fontSize: 11, lineHeight: 16, color: t.accent, fontVariant: ['tabular-nums'] },
  error: { fontSize: 11, lineHeight: 16, color: t.error },
}));

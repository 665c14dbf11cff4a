import Info from 'lucide-react-native/icons/info';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { BotOnSymbol } from '@/market/catalogue/maintenance/closedMarketPreset';
import { useMaintainDetail } from '@/market/catalogue/maintenance/useMaintenance';
import { delistingText } from '@/market/views/pair/delistingText';

/**
 * `botType`: the bot that the form creates. Futures grids can be created while a stock market is closed, as the text says.
 * `trend` is the direction of a grid, and currently makes no difference.
 */
interface Props extends Pick<BotOnSymbol, 'botType' | 'trend'> {
  symbolInfo?: ExchangeSymbol;
  /** Replaces the default margin. */
  style?: StyleProp<ViewStyle>;
}

const Tip = ({ text, style: outerStyle }: { text: string } & Pick<Props, 'style'>) => {
  const style = useStyle(styles);
  const theme = useTheme();
  return (
    <View role="status" style={[style.tip, outerStyle ?? style.space]}>
      <Info size={16} color={theme.secondary} />
      <Text style={style.text}>{text}</Text>
    </View>
  );
};

/** Explains in a form why the pair can't be traded now. Renders nothing if it can. */
export const SymbolMaintainTips = ({ symbolInfo, style, botType, trend }: Props) => {
  const detail = useMaintainDetail({ symbol: symbolInfo, botType, trend });
  return detail ? <Tip text={detail} style={style} /> : null;
};

/** Says when the pair will be delisted. Renders nothing if that isn't announced. */
export const DelistingTip = ({ symbol, style }: { symbol: ExchangeSymbol } & Pick<Props, 'style'>) => {
  const text = delistingText(symbol, useStr());
  return text === undefined ? null : <Tip text={text} style={style} />;
};

const styles = createStyles((t) => ({
  tip: {
    flexDirection: 'row',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: corner.control,
    backgroundColor: t.notice,
  },
  space: { marginTop: 12 },
  text: { flex: 1, ...font.label, color: t.accent },
}));

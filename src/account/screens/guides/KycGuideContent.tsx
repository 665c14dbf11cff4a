/*
 * Shows the benefits of identity verification, depositing and trading, as rows of an icon and a
 * translated text in the colors of the current theme.
 */
import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import ChartCandlestick from 'lucide-react-native/icons/chart-candlestick';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/** Lists what identity verification gives access to. */
export const KycGuideContent = () => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  // Built while rendering, as the texts depend on the language. Each text is also the key of its
  // row, so no two may be equal.
  const benefits = [
    { icon: ArrowDownToLine, text: st('kyc_guide_deposit') },
    { icon: ChartCandlestick, text: st('kyc_guide_trade') },
  ];
  return (
    <View style={style.column}>
      {benefits.map(({ icon: Icon, text }) => (
        <View key={text} style={style.benefit}>
          <Icon size={20} color={theme.accent} />
          <Text style={style.benefitText}>{text}</Text>
        </View>
      ))}
    </View>
  );
};

/**
 * `flexShrink` lets a long text wrap next to its icon. By default, React Native would let it run
 * beyond the row.
 */
const styles = createStyles((t) => ({
  column: { gap: 16 },
  benefit: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  benefitText: { flexShrink: 1, ...font.body, color: t.accent },
}));

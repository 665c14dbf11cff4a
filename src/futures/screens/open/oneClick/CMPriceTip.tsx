import Info from 'lucide-react-native/icons/info';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/** A note below prices of coin-margined pairs (CM), which are displayed inverted. A tap explains it. */
export const CMPriceTip = ({ tip, desc }: { tip: string; desc: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const explain = () => showExplanation({ title: st('warning'), content: desc });
  return (
    <TouchableOpacity role="button" hitSlop={14} onPress={explain} style={style.row}>
      <Info size={12} color={theme.colorWarning} />
      <Text style={style.tip}>{tip}</Text>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { marginTop: 6, flexDirection: 'row', alignItems: 'center', gap: 4 },
  tip: { flexShrink: 1, ...font.tag, color: t.colorWarning },
}));

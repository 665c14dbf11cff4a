/*
 * Shows a short tip and, below it, a row that acts as a link. The row opens nothing itself but
 * calls back, so the parent decides where the terms appear.
 */
import ExternalLink from 'lucide-react-native/icons/external-link';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/** What the user agrees to by going on, and the way to read it. */
export const ServiceTipView = ({ callback }: { callback: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <View>
      <Text style={style.tip}>{st('set_psw_service_tips')}</Text>
      <TouchableOpacity role="link" onPress={() => callback()} style={style.row}>
        <Text style={style.link}>{st('set_psw_check_service')}</Text>
        <ExternalLink size={16} color={accent} />
      </TouchableOpacity>
    </View>
  );
};

/**
 * The small text gets a row at least 44 high to make it easy to hit, and flex-start keeps the
 * empty space beside it from reacting. A long translation shrinks and wraps instead of pushing the
 * icon out.
 */
const styles = createStyles((t) => ({
  tip: { fontSize: 12, lineHeight: 18, color: t.secondary },
  row: { alignSelf: 'flex-start', minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  link: { flexShrink: 1, fontSize: 12, lineHeight: 18, fontWeight: '600', color: t.accent },
}));

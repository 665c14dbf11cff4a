import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

/** Stands above the reminders of one pair, with the way to all others. */
export const ReminderCurrentListHeader = ({ onPress }: { onPress: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <View style={style.row}>
      <Text role="heading" style={style.title}>
        {st('reminder_list_header_title')}
      </Text>
      <TouchableOpacity onPress={onPress} style={style.link}>
        <Text style={style.linkText}>{st('reminder_all_list_entrance')}</Text>
        <ForwardArrow size={20} color={secondary} />
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 16,
  },
  title: { flexShrink: 1, fontSize: 17, lineHeight: 24, fontWeight: 'bold', color: t.accent },
  link: { minHeight: 44, flexDirection: 'row', alignItems: 'center' },
  linkText: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));

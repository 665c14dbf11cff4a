/*
 * Draws a heading row whose link calls `onPress`, which leaves the choice of the target to the
 * parent.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ForwardLink } from '@/component/button/ForwardLink';

/** Heading above a pair's price alerts, with a link to the alerts of all pairs. */
export const ReminderCurrentListHeader = ({ onPress }: { onPress: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text role="heading" style={style.title}>
        {st('reminder_list_header_title')}
      </Text>
      <ForwardLink isSubtle text={st('reminder_all_list_entrance')} onPress={onPress} />
    </View>
  );
};

/**
 * `flexShrink` lets a long translated title wrap instead of pushing the link out of the row, and
 * `minHeight` instead of a fixed height lets the row grow with it.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 16,
  },
  title: { flexShrink: 1, ...font.large, fontWeight: 'bold', color: t.accent },
}));

/*
 * Renders one translated line and keeps no state, so the lists that use it decide when their end
 * is reached.
 */
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Shown after the last row. */
export const ListEnd = () => <Text style={useStyle(styles).end}>{useStr()('list_no_more')}</Text>;

const styles = createStyles((t) => ({
  end: { paddingVertical: 16, fontSize: 12, textAlign: 'center', color: t.secondary },
}));

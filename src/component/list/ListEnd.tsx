import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Below the last row: nobody has to try whether there are more. */
export const ListEnd = () => <Text style={useStyle(styles).end}>{useStr()('list_no_more')}</Text>;

const styles = createStyles((t) => ({
  end: { paddingVertical: 16, fontSize: 12, textAlign: 'center', color: t.secondary },
}));

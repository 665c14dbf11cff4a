import Check from 'lucide-react-native/icons/check';
import { View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/** Covers a button with a tick after the server has accepted its change, and explains why it is briefly disabled. */
export const AcceptedMark = () => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <View style={style.cover}>
      <Check size={20} color={accent} />
    </View>
  );
};

const styles = createStyles((t) => ({
  cover: {
    position: 'absolute',
    // Covers the edge, where the button's background would shine through.
    inset: -1,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 9,
    backgroundColor: t.fill,
  },
}));

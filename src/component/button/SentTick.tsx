import Check from 'lucide-react-native/icons/check';
import { View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/** Lies on a button that has just sent something, and says why it takes no press for a moment. */
export const SentTick = () => {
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
    // The colour of what it covers would shine through at the edge.
    inset: -1,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 9,
    backgroundColor: t.fill,
  },
}));

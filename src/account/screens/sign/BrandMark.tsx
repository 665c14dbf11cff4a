/*
 * Draws the first character of the app's short name on a coloured square, and passes a long press
 * on it to `DebugService`.
 */
import { Text, View } from 'react-native';
import { DebugService } from '@/base/route/DebugService';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableNoFeedBack } from './TouchableNoFeedBack';

/** Tells where the user is. Held long, it opens the developer pages in builds that have them. */
export const BrandMark = () => {
  const style = useStyle(styles);
  // Kept out of screen readers and the keyboard's focus order, as the mark is decoration and its
  // long press is not meant as a visible control.
  return (
    <TouchableNoFeedBack accessible={false} focusable={false} onLongPress={DebugService.toDebugPage}>
      <View style={style.mark}>
        <Text style={style.letter}>{BuildConfig.getAppShortName()[0]}</Text>
      </View>
    </TouchableNoFeedBack>
  );
};

const styles = createStyles((t) => ({
  mark: {
    width: 56,
    height: 56,
    marginBottom: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.velkor,
  },
  letter: { fontSize: 32, lineHeight: 40, fontWeight: '600', color: t.whiteFont },
}));

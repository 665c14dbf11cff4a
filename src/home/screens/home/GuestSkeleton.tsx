/*
 * Draws plain shapes in place of the guests' picture, title, text and buttons. Only the outer view
 * has a label, so the loading state is announced once instead of for each shape.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Skeleton of `GuestTop`, with the same height. */
export const GuestSkeleton = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View role="status" aria-label={st('common_loading')} style={style.top}>
      <View style={[style.shape, style.image]} />
      <View style={[style.shape, style.title]} />
      <View style={[style.shape, style.title, { width: 192 }]} />
      <View style={[style.shape, style.text]} />
      <View style={style.buttons}>
        <View style={[style.shape, style.button, { flex: 7 }]} />
        <View style={[style.shape, style.button, { flex: 3 }]} />
      </View>
    </View>
  );
};

/**
 * The height of 374 also appears as `guestTop.height` in `HomeSections`, so change both together.
 * The image takes 204, the titles 72, the text 27 and the buttons 48, 351 in all; `marginTop:
 * 'auto'` puts the remaining 23 above the buttons.
 */
const styles = createStyles((t) => ({
  top: { height: 374, alignItems: 'center', paddingHorizontal: 16 },
  shape: { borderRadius: corner.tag, backgroundColor: t.fill },
  image: { width: 160, height: 160, borderRadius: 80, marginTop: 24, marginBottom: 20 },
  title: { width: 240, height: 28, marginTop: 4, marginBottom: 4 },
  text: { width: 272, height: 16, marginTop: 11 },
  buttons: { alignSelf: 'stretch', flexDirection: 'row', gap: 12, marginTop: 'auto' },
  button: { height: 48, borderRadius: corner.control },
}));

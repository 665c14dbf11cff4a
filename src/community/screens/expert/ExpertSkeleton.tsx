/*
 * Draws grey shapes in place of an expert's profile while it loads. Assistive technology gets a
 * single status with a loading label, since the shapes have no text.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';

/**
 * The 64 by 64 circle and the padding of 16 match the avatar and side padding in `KolHeader`, so
 * the avatar doesn't shift sideways when the profile replaces this.
 */
export const ExpertSkeleton = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View role="status" aria-label={st('common_loading')} style={style.page}>
      <View style={style.row}>
        <View style={[style.shape, { width: 64, height: 64, borderRadius: 32 }]} />
        <View style={{ gap: 8 }}>
          <View style={[style.shape, { width: 144, height: 24 }]} />
          <View style={[style.shape, { width: 176, height: 16 }]} />
        </View>
      </View>
      <View style={[style.shape, { height: 40 }]} />
      <View style={[style.shape, { height: 48 }]} />
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { padding: 16, gap: 16 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  shape: { borderRadius: corner.control, backgroundColor: t.fill },
}));

/*
 * Lays a small disc with a cross over the top end corner of its parent, within a larger area that
 * takes the touches.
 */
import X from 'lucide-react-native/icons/x';
import { View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/** Button in the corner of a selected picture that removes it. */
export const RemovePicture = ({ label, onPress }: { label: string; onPress: () => void }) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <TouchableOpacity aria-label={label} onPress={onPress} style={style.corner}>
      <View style={style.disc}>
        <X size={16} color={accent} />
      </View>
    </TouchableOpacity>
  );
};

/**
 * The disc of 24 sits 4 from the top and end edges of the 44 area, which leaves 16 on the other
 * two sides for touches.
 */
const styles = createStyles((t) => ({
  corner: { position: 'absolute', top: 0, end: 0, width: 44, height: 44, alignItems: 'flex-end', padding: 4 },
  disc: {
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.bg,
  },
}));

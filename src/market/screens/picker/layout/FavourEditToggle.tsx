/*
 * Draws a small button that shows the current mode and asks for the opposite one. The mode belongs
 * to the parent: `PickerTabs` stores it and passes it to its scenes as `favorEdit`.
 */
import Check from 'lucide-react-native/icons/check';
import Star from 'lucide-react-native/icons/star';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  favorEdit: boolean;
  /**
   * Receives the mode to switch to, not the current one.
   */
  onChange: (favorEdit: boolean) => void;
}

/** Switches the rows of a picker between selecting a pair and editing favourites. */
export const FavourEditToggle = ({ favorEdit, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, bg } = useTheme();
  const Icon = favorEdit ? Check : Star;
  // The slop extends the touch area to 8 + 28 + 8 = 44, the full height of the bar in
  // `PickerTabs`.
  return (
    <TouchableOpacity
      hitSlop={{ top: 8, bottom: 8 }}
      onPress={() => onChange(!favorEdit)}
      style={[style.button, favorEdit && style.filled]}
    >
      <Icon size={12} color={favorEdit ? bg : accent} />
      <Text style={[style.text, favorEdit && style.filledText]}>
        {st(favorEdit ? 'button_done' : 'futures_edit_favor')}
      </Text>
    </TouchableOpacity>
  );
};

/**
 * The filled state recolours the border instead of removing it, so the button's frame takes the
 * same room in both modes.
 */
const styles = createStyles((t) => ({
  button: {
    height: 28,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    marginEnd: 16,
    paddingHorizontal: 8,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: t.frame,
  },
  filled: { borderColor: t.accent, backgroundColor: t.accent },
  text: { ...font.label, color: t.accent },
  filledText: { color: t.bg },
}));

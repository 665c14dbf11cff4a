/*
 * Toggle with a text and an arrow for showing more or less of a card. It keeps no state: the
 * parent passes whether the card is open and gets the opposite value back on a press.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';

interface Props {
  /** Whether everything is shown. */
  showEnfolder: boolean;
  onShowEnfolderChange: (isOpen: boolean) => void;
}

/** Button that expands and collapses the rest of a card. */
export const Drawer = ({ showEnfolder: isOpen, onShowEnfolderChange }: Props) => {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // The capital letter matters, as JSX treats lowercase names as built-in elements.
  const Arrow = isOpen ? ChevronUp : ChevronDown;
  // The touch area extends 8 above and below, so the minimum height of 28 gives 44 to press.
  return (
    <TouchableOpacity
      aria-expanded={isOpen}
      hitSlop={{ top: 8, bottom: 8 }}
      onPress={() => onShowEnfolderChange(!isOpen)}
      style={style.drawer}
    >
      <Text style={style.text}>
        {st(isOpen ? 'fs_property_structured_see_less' : 'fsa_action_sheet_more')}
      </Text>
      <Arrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  drawer: { minHeight: 28, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4 },
  text: { ...font.label, color: t.secondary },
}));

import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '../button/TouchableOpacity';
import { FloatingLabel } from './FloatingLabel';

interface Props {
  label: string;
  /** What is asked for, where a text above the field says it and the label only invites. */
  name?: string;
  /** What is chosen, in words. */
  value?: string;
  onPress: () => void;
}

/** A field whose answer is chosen in a sheet. */
export const ChoiceField = ({ label, name = label, value, onPress }: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  return (
    <TouchableOpacity aria-label={value ? `${name}: ${value}` : name} onPress={onPress} style={style.field}>
      <Text numberOfLines={1} style={[style.text, value !== undefined && style.chosen]}>
        {value ?? label}
      </Text>
      <ChevronDown size={20} color={theme.secondary} />
      {value !== undefined && name === label && (
        <FloatingLabel text={label} isRaised restingTop={16} fontSizes={[11, 14]} background={theme.bg} />
      )}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  field: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 8,
    borderColor: t.frame,
  },
  text: { flex: 1, fontSize: 14, lineHeight: 20, color: t.secondary },
  chosen: { color: t.accent },
}));

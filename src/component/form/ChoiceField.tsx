import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ErrorText } from '@/component/text/ErrorText';
import { FloatingLabel } from './FloatingLabel';

interface Props {
  label: string;
  /** Accessible name, if the label is only a call to action. */
  name?: string;
  /** The selected option. */
  value?: string;
  /** Error text, also for a missing selection. */
  error?: string;
  onPress: () => void;
}

/** A field whose value is selected in a sheet. */
export const ChoiceField = ({ label, name = label, value, error, onPress }: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  return (
    <View style={style.cell}>
      <TouchableOpacity
        aria-label={value ? `${name}: ${value}` : name}
        onPress={onPress}
        style={[style.field, error !== undefined && style.wrongField]}
      >
        <Text
          numberOfLines={1}
          style={[style.text, value !== undefined ? style.chosen : error !== undefined && style.wrongText]}
        >
          {value ?? label}
        </Text>
        <ChevronDown size={20} color={theme.secondary} />
        {value !== undefined && name === label && (
          // A label that is only a call to action isn't repeated above the value.
          <FloatingLabel text={label} isRaised restingTop={16} fontSizes={[11, 14]} background={theme.bg} />
        )}
      </TouchableOpacity>
      {error !== undefined && <ErrorText style={style.error}>{error}</ErrorText>}
    </View>
  );
};

const styles = createStyles((t) => ({
  cell: { gap: 8 },
  field: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: corner.control,
    borderColor: t.outline,
  },
  wrongField: { borderColor: t.error },
  error: { ...font.label, color: t.error },
  text: { flex: 1, ...font.body, color: t.secondary },
  /** Same size as text in the adjacent fields. */
  chosen: { ...font.large, color: t.accent },
  wrongText: { color: t.error },
}));

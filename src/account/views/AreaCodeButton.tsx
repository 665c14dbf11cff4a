/*
 * A bordered button that shows a country's area code with a down arrow, and leaves the reaction to
 * a press to its parent.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text } from 'react-native';
import type { Country } from '@/account/regions/getCountryList';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  /**
   * Only `phoneAreaCode` is used. The plus sign is added when rendering, so a code of 81 appears
   * as "+81".
   */
  country: Country;
  /** Accessible name. */
  label: string;
  onPress: () => void;
}

/** Area code in front of a phone number. */
export const AreaCodeButton = ({ country, label, onPress }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity aria-label={label} onPress={onPress} style={style.areaCode}>
      <Text style={style.code}>{`+${country.phoneAreaCode}`}</Text>
      <ChevronDown size={16} color={secondary} />
    </TouchableOpacity>
  );
};

/**
 * Tabular digits have equal widths, so codes with the same number of digits make the button
 * equally wide.
 */
const styles = createStyles((t) => ({
  areaCode: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: corner.control,
    borderColor: t.outline,
  },
  code: { fontSize: 16, color: t.accent, fontVariant: ['tabular-nums'] },
}));

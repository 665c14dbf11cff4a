/*
 * Renders one registration period as a radio button with a check mark when it is selected. The
 * label is derived from the period's months and its position in the list. A press reports the
 * timestamps together with that label, so the form can show the same text without formatting it
 * again.
 */
import Check from 'lucide-react-native/icons/check';
import { StyleSheet, Text } from 'react-native';
import { type Translate, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { type DateTexts, useDateFormatter } from '@/network/date/DateFormatter';

/** A period in which the user may have registered. */
interface TimeHorizon {
  /** Unix seconds. */
  startTimestamp: number;
  /**
   * Unix seconds as well. Not shown for the last period.
   */
  endTimestamp: number;
  /** Position in the list. The first and last period are open-ended. */
  index: number;
  /** Length of the list. */
  optionsNumber: number;
}

interface Props extends TimeHorizon {
  selected: boolean;
  onPress: (start: number, end: number, label: string) => void;
}

/**
 * Of 12 options, index 0 names only its end, index 11 only its start, and the others both. The
 * outer bounds are left out because they are just limits: the first period starts at 0, which is
 * 1970, and the last ends now.
 */
const labelOf = (horizon: TimeHorizon, st: Translate, { year_month }: DateTexts) => {
  const { startTimestamp, endTimestamp, index, optionsNumber } = horizon;
  // The formatter gets milliseconds, while the periods are in seconds.
  const start = year_month(startTimestamp * 1000);
  const end = year_month(endTimestamp * 1000);
  if (index === 0) return st('ga_unbind_registration_before_date', { date: end });
  if (index === optionsNumber - 1) return st('ga_unbind_registration_after_date', { date: start });
  return `${start} ~ ${end}`;
};

/** Option for a period, such as "2025-01 ~ 2025-06". Users who reset their authenticator select when they registered. */
export const TimeHorizonOption = ({ selected, onPress, ...horizon }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const label = labelOf(horizon, st, useDateFormatter());
  return (
    <TouchableOpacity
      role="radio"
      aria-checked={selected}
      style={style.row}
      onPress={() => onPress(horizon.startTimestamp, horizon.endTimestamp, label)}
    >
      <Text style={style.label}>{label}</Text>
      {selected && <Check size={20} color={theme.link} />}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: {
    height: 60,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: t.divider,
  },
  label: { ...font.large, color: t.accent },
}));

/*
 * Shows a warning text with an optional close button and remembers the dismissal under the
 * warning's `id`. On mount the component asks `isDismissed` whether to start closed; pressing the
 * button calls `dismiss` and then hides the banner through local state. `period` selects where
 * both functions look, persistent storage or a set in memory, so the two must keep using the same
 * place.
 */
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { LocalStorage } from '@/base/store/LocalStorage';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { currentValueOf } from '@/network/store/currentValueOf';

/** How long a dismissed warning stays hidden: permanently, or until the app is restarted. */
type Period = 'LOCAL_STORAGE' | 'RUN';

interface Props {
  text: string;
  /** Storage key of the dismissal. Without it, the warning can't be closed. */
  id?: string;
  style?: StyleProp<ViewStyle>;
  /** Required to show a warning without an id. */
  visible?: boolean;
  period?: Period;
}

const hidden = 'hidden';
/**
 * Lives at module level, so dismissals outlast unmounting and are shared by all warnings with the
 * same id, but vanish when the app restarts.
 */
const dismissedInThisRun = new Set<string>();

/**
 * Only the exact value `hidden` counts as dismissed; an id that was never stored leaves the
 * warning visible.
 */
const isDismissed = (id: string, period: Period) =>
  period === 'LOCAL_STORAGE'
    ? currentValueOf(LocalStorage.getItem(id)) === hidden
    : dismissedInThisRun.has(id);

const dismiss = (id: string, period: Period) => {
  if (period === 'LOCAL_STORAGE') LocalStorage.setItem(id, hidden);
  else dismissedInThisRun.add(id);
};

/** A warning above a list that the user can close. */
export const WarningLocal = ({ text, id, style, visible = false, period = 'LOCAL_STORAGE' }: Props) => {
  const st = useStr();
  const ownStyle = useStyle(styles);
  const { colorWarning } = useTheme();
  // The initializer runs once per mount, so a later change of `id` would keep the old answer.
  // `DynamicTickerTips` therefore uses the id as `key`, which remounts the banner for another
  // warning.
  const [isClosed, setClosed] = useState(() => (id ? isDismissed(id, period) : false));
  // An id is enough to show the banner, even with the default `visible = false`. Without an id,
  // `visible` must be true, and the banner then has no close button.
  if (isClosed || !(id || visible)) return null;
  return (
    <View role="note" style={[ownStyle.banner, style]}>
      <Text style={ownStyle.text}>{text}</Text>
      {id !== undefined && (
        <TouchableOpacity
          aria-label={st('common_close')}
          onPress={() => {
            // Recording the dismissal doesn't render anything by itself; the state change below is
            // what removes this banner at once.
            dismiss(id, period);
            setClosed(true);
          }}
          style={ownStyle.close}
        >
          <X size={15} color={colorWarning} />
        </TouchableOpacity>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  banner: {
    flexDirection: 'row',
    borderRadius: corner.control,
    backgroundColor: t.isDark ? 'rgba(204, 99, 0, 0.12)' : 'rgba(255, 244, 223, 1)',
  },
  text: {
    flex: 1,
    paddingVertical: 12,
    paddingHorizontal: 12,
    ...font.label,
    color: t.colorWarning,
  },
  close: { width: 44, minHeight: 42, alignItems: 'center', justifyContent: 'center' },
}));

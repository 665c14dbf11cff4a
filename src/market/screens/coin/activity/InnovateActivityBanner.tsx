/*
 * Draws a promotion as a row with a gift icon, a title and optional text. The raw `banner` goes
 * through `readActivityContent`, and the result decides what appears: nothing without content, a
 * row that can't be pressed without a `url`, a link with one. The closed state is not kept here:
 * the close button calls `setHidden`, and the row disappears once the caller passes `hidden` as
 * true.
 */
import Gift from 'lucide-react-native/icons/gift';
import X from 'lucide-react-native/icons/x';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { readActivityContent } from '@/component/link/activityContent';
import { openActivity } from '@/component/link/openActivity';

interface Props {
  /**
   * Off by default. A caller that turns it on also has to pass `setHidden`, or pressing the button
   * does nothing.
   */
  closeable?: boolean;
  hidden?: boolean;
  /** Called when the user closes the banner. The caller then sets `hidden`. */
  setHidden?: () => void;
  /** Raw data of the server. */
  banner?: unknown;
  activityId?: number | string;
  /** Where the banner is shown, for analytics. */
  placement?: string;
  style?: StyleProp<ViewStyle>;
}

/** Banner for a promotion, such as of a newly listed pair. */
export const InnovateActivityBanner = ({ closeable = false, hidden = false, banner, ...props }: Props) => {
  const { setHidden, activityId, placement, style: outerStyle } = props;
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const activity = readActivityContent(banner);
  // Has to stay below the hooks, so that they run in the same order when `hidden` changes or the
  // promotion arrives later.
  if (hidden || !activity) return null;
  const { title, content, url } = activity;
  // The close button sits beside the pressable body, not inside it, so closing the banner doesn't
  // also open the promotion.
  return (
    <View style={[style.banner, outerStyle]}>
      <TouchableOpacity
        disabled={!url}
        onPress={() => url && openActivity({ url, activityId, placement })}
        style={style.body}
      >
        <Gift size={20} color={theme.accent} />
        <View style={style.texts}>
          <Text style={style.title}>{title}</Text>
          {content !== undefined && <Text style={style.content}>{content}</Text>}
        </View>
      </TouchableOpacity>
      {closeable && (
        <TouchableOpacity aria-label={st('common_close')} onPress={setHidden} style={style.close}>
          <X size={16} color={theme.secondary} />
        </TouchableOpacity>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  banner: { flexDirection: 'row', borderRadius: corner.card, backgroundColor: t.bgSub },
  body: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
    paddingStart: 12,
  },
  texts: { flex: 1, gap: 4 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  content: { ...font.label, color: t.secondary },
  close: { width: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
}));

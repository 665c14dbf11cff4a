import Bell from 'lucide-react-native/icons/bell';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import X from 'lucide-react-native/icons/x';
import { useEffect, useEffectEvent } from 'react';
import { Image, type ImageSourcePropType, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { actionLabel } from '@/component/button/actionLabel';
import { TapGuard } from '@/component/button/TapGuard';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useAnnouncement } from '@/component/text/ErrorText';

export interface InAppBanner {
  id: string;
  /** Kind of notice, such as "push" or "done". Not evaluated at present: confirmations set `isDone`. */
  type: string;
  icon?: ImageSourcePropType;
  title: string;
  content?: string;
  /** Opens the related page. */
  onPress?: () => void;
  /** Text of a button that opens the page. */
  action?: string;
  /** Confirms an action of the user. Its texts are shown in full, those of other notices are cut off. */
  isDone?: boolean;
  /** The user or a timer has closed the notice. It stays in the list until `onExited`. */
  closing?: boolean;
}

interface SharedProps {
  onClose: (id: string) => void;
  /** Called once a closed notice can be removed. */
  onExited: (id: string) => void;
  styles?: { card?: StyleProp<ViewStyle> };
  theme: Theme;
}

const BannerCardComponent = (props: SharedProps & { banner: InAppBanner; index: number }) => {
  const { banner, index, onClose, onExited, styles: customStyles, theme } = props;
  const { id, icon, title, content, onPress, action, isDone = false, closing = false } = banner;
  const style = styles(theme);
  const st = useStr();
  const exit = useEffectEvent(() => onExited(id));
  // Notices disappear without an animation, so a closed one can be removed at once.
  useEffect(() => {
    if (closing) exit();
  }, [closing]);
  useAnnouncement([title, content].filter(Boolean).join('. '));
  const open = () => {
    onClose(id);
    onPress?.();
  };
  const texts = (
    <View style={style.texts}>
      <View style={style.line}>
        {isDone && <CircleCheck size={16} color={theme.accent} />}
        <Text numberOfLines={isDone ? undefined : 1} style={style.title}>
          {title}
        </Text>
        {action !== undefined && (
          <TouchableOpacity disabled={closing} hitSlop={12} onPress={open} style={style.action}>
            <Text style={style.actionText}>{action}</Text>
          </TouchableOpacity>
        )}
      </View>
      {content !== undefined && (
        <Text numberOfLines={isDone ? undefined : 2} style={[style.content, isDone && style.wide]}>
          {content}
        </Text>
      )}
    </View>
  );
  const notice = (
    <>
      {icon ? <Image source={icon} style={style.icon} /> : !isDone && <Bell size={24} color={theme.velkor} />}
      {texts}
    </>
  );
  return (
    <View role="alert" aria-live="polite" style={[style.card, index > 0 && style.next, customStyles?.card]}>
      {/* With an action button, only that opens a page, as the notice may cover a button that the user wanted to press. */}
      {onPress && action === undefined ? (
        <TouchableOpacity disabled={closing} onPress={open} style={style.notice}>
          {notice}
        </TouchableOpacity>
      ) : (
        <View style={style.notice}>{notice}</View>
      )}
      <TouchableOpacity
        aria-label={actionLabel(st('common_close'), title)}
        hitSlop={15}
        disabled={closing}
        onPress={() => onClose(id)}
        style={isDone && content !== undefined && style.alignedToTitle}
      >
        <X size={14} color={theme.secondary} />
      </TouchableOpacity>
    </View>
  );
};

/** Notices at the top of the screen, latest first. Touches next to them reach the page. `onEnd` receives their bottom edge. */
export const BannerStackComponent = ({
  banners,
  topOffset,
  onEnd,
  ...sharedProps
}: SharedProps & { banners: InAppBanner[]; topOffset: number; onEnd?: (end: number) => void }) => (
  <View
    pointerEvents="box-none"
    onLayout={({ nativeEvent }) => onEnd?.(topOffset + nativeEvent.layout.height)}
    style={[styles(sharedProps.theme).stack, { top: topOffset }]}
  >
    {banners.map((banner, index) => (
      // After a move, the buttons ignore taps for a moment.
      <TapGuard key={banner.id} place={`${topOffset}/${index}`}>
        <BannerCardComponent banner={banner} index={index} {...sharedProps} />
      </TapGuard>
    ))}
  </View>
);

const styles = createStyles((t) => ({
  stack: { position: 'absolute', start: 0, end: 0, paddingHorizontal: 8, zIndex: 999 },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    // As high as a page's header, so that the content below stays visible.
    minHeight: 44,
    paddingVertical: 2,
    paddingHorizontal: 12,
    borderRadius: corner.card,
    backgroundColor: t.raised,
    boxShadow: t.isLight ? '0 4px 16px rgba(0, 0, 0, 0.12)' : '0 4px 16px rgba(255, 255, 255, 0.06)',
  },
  next: { marginTop: 8 },
  notice: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  icon: { width: 24, height: 24 },
  texts: { flex: 1 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6 },
  title: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  content: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  // Extends the numbers of a confirmation below the close button: a further line would cover content below the header.
  wide: { ...font.tag, marginEnd: -26 },
  alignedToTitle: { alignSelf: 'flex-start', marginTop: 3 },
  action: { marginStart: 'auto' },
  actionText: { ...font.label, fontWeight: '600', color: t.link },
}));

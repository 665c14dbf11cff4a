import Bell from 'lucide-react-native/icons/bell';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import X from 'lucide-react-native/icons/x';
import { useEffect, useEffectEvent, useRef } from 'react';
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
import { onTouchOutside } from '@/platform/page/onTouchOutside';

export interface InAppBanner {
  id: string;
  /** Kind of banner, such as "push" or "done". Not evaluated at present: confirmations set `isDone`. */
  type: string;
  icon?: ImageSourcePropType;
  title: string;
  content?: string;
  /** Opens the related page. */
  onPress?: () => void;
  /** Text of a button that opens the page. */
  action?: string;
  /** Confirms an action of the user. Its texts are shown in full, those of other banners are cut off. */
  isDone?: boolean;
  /** The user or a timer has closed the banner. It stays in the list until `onExited`. */
  closing?: boolean;
}

interface SharedProps {
  onClose: (id: string) => void;
  /** Called once a closed banner can be removed. */
  onExited: (id: string) => void;
  styles?: { card?: StyleProp<ViewStyle> };
  theme: Theme;
}

const BannerCardComponent = (props: SharedProps & { banner: InAppBanner; index: number }) => {
  const { banner, index, onClose, onExited, styles: customStyles, theme } = props;
  const { id, icon, title, content, onPress, action, isDone = false, closing = false } = banner;
  const style = styles(theme);
  const st = useStr();
  const Icon = isDone ? CircleCheck : Bell;
  const exit = useEffectEvent(() => onExited(id));
  // Banners disappear without an animation, so a closed one can be removed at once.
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
      <Text numberOfLines={isDone ? undefined : 1} style={style.title}>
        {title}
      </Text>
      {content !== undefined && (
        <Text numberOfLines={isDone ? undefined : 2} style={style.content}>
          {content}
        </Text>
      )}
      {action !== undefined && (
        <TouchableOpacity
          disabled={closing}
          hitSlop={{ top: 8, bottom: 12 }}
          onPress={open}
          style={style.action}
        >
          <Text style={style.actionText}>{action}</Text>
        </TouchableOpacity>
      )}
    </View>
  );
  const body = (
    <>
      {icon ? <Image source={icon} style={style.icon} /> : <Icon size={24} color={theme.accent} />}
      {texts}
    </>
  );
  return (
    <View role="alert" aria-live="polite" style={[style.card, index > 0 && style.next, customStyles?.card]}>
      {/* With an action button, only that opens a page, as the banner may cover a button that the user wanted to press. */}
      {onPress && action === undefined ? (
        <TouchableOpacity disabled={closing} onPress={open} style={style.body}>
          {body}
        </TouchableOpacity>
      ) : (
        <View style={style.body}>{body}</View>
      )}
      <TouchableOpacity
        aria-label={actionLabel(st('common_close'), title)}
        hitSlop={14}
        disabled={closing}
        onPress={() => onClose(id)}
        style={style.close}
      >
        <X size={16} color={theme.secondary} />
      </TouchableOpacity>
    </View>
  );
};

interface StackProps extends SharedProps {
  banners: InAppBanner[];
  /** Distance from the bottom of the screen. */
  bottomOffset: number;
  /** Called when the user touches something else, or focuses a control below the banners. */
  onLeave?: () => void;
  /** Called when one of the buttons gets or loses the focus. */
  onFocusChange?: (hasFocus: boolean) => void;
}

/** Banners at the bottom of the screen, latest first. Touches next to them reach the page. */
export const BannerStackComponent = (props: StackProps) => {
  const { banners, bottomOffset, onLeave, onFocusChange, ...sharedProps } = props;
  const stack = useRef<View>(null);
  const leave = useEffectEvent(() => onLeave?.());
  useEffect(
    () =>
      onTouchOutside(
        () => stack.current,
        () => leave(),
      ),
    [],
  );
  return (
    <View
      ref={stack}
      pointerEvents="box-none"
      onFocus={() => onFocusChange?.(true)}
      onBlur={() => onFocusChange?.(false)}
      style={[styles(sharedProps.theme).stack, { bottom: bottomOffset }]}
    >
      {banners.map((banner, index) => (
        // After a move, the buttons ignore taps for a moment.
        <TapGuard key={banner.id} positionKey={String(index)}>
          <BannerCardComponent banner={banner} index={index} {...sharedProps} />
        </TapGuard>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  stack: { position: 'absolute', start: 0, end: 0, paddingHorizontal: 16, zIndex: 999 },
  card: {
    flexDirection: 'row',
    gap: 12,
    padding: 12,
    borderRadius: corner.card,
    backgroundColor: t.raised,
    boxShadow: t.isLight ? '0 4px 16px rgba(0, 0, 0, 0.16)' : '0 4px 16px rgba(0, 0, 0, 0.6)',
  },
  next: { marginTop: 8 },
  body: { flex: 1, flexDirection: 'row', gap: 12 },
  icon: { width: 24, height: 24 },
  texts: { flex: 1, gap: 2 },
  // As high as the icon.
  title: { ...font.body, lineHeight: 24, fontWeight: '600', color: t.accent },
  content: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  action: { alignSelf: 'flex-start', paddingVertical: 4 },
  actionText: { ...font.body, fontWeight: '600', color: t.link },
  close: { height: 24, justifyContent: 'center' },
}));

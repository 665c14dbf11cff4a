import Bell from 'lucide-react-native/icons/bell';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import X from 'lucide-react-native/icons/x';
import { useEffect, useEffectEvent } from 'react';
import { Image, type ImageSourcePropType, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { useStr } from '@/base/texts/translate';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { whose } from '@/component/button/whose';
import { useAnnounced } from '@/component/text/ErrorText';

export interface InAppBanner {
  id: string;
  type: string;
  icon?: ImageSourcePropType;
  title: string;
  content?: string;
  /** What it is about. */
  onPress?: () => void;
  /** Says where a press leads. */
  action?: string;
  /** The user has just done it, and can read all of it here. */
  isDone?: boolean;
  /** The user has closed it, and it is leaving. */
  closing?: boolean;
}

interface Shared {
  onClose: (id: string) => void;
  onExited: (id: string) => void;
  styles?: { card?: StyleProp<ViewStyle> };
  theme: Theme;
}

const BannerCardComponent = (props: Shared & { banner: InAppBanner; index: number }) => {
  const { banner, index, onClose, onExited, styles: given, theme } = props;
  const { id, icon, title, content, onPress, action, isDone = false, closing = false } = banner;
  const Sign = isDone ? CircleCheck : Bell;
  const style = styles(theme);
  const st = useStr();
  const exit = useEffectEvent(() => onExited(id));
  useEffect(() => {
    if (closing) exit();
  }, [closing]);
  const notice = (
    <>
      {icon ? (
        <Image source={icon} style={style.icon} />
      ) : (
        <Sign size={24} color={isDone ? theme.accent : theme.velkor} />
      )}
      <View style={style.texts}>
        <Text numberOfLines={isDone ? undefined : 1} style={style.title}>
          {title}
        </Text>
        {content !== undefined && (
          <Text numberOfLines={isDone ? undefined : 2} style={style.content}>
            {content}
          </Text>
        )}
        {action !== undefined && <Text style={style.action}>{action}</Text>}
      </View>
    </>
  );
  useAnnounced([title, content].filter(Boolean).join('. '));
  const open = () => {
    onClose(id);
    onPress?.();
  };
  return (
    <View role="alert" aria-live="polite" style={[style.card, index > 0 && style.next, given?.card]}>
      {onPress ? (
        <TouchableOpacity disabled={closing} onPress={open} style={style.notice}>
          {notice}
        </TouchableOpacity>
      ) : (
        <View style={style.notice}>{notice}</View>
      )}
      <TouchableOpacity
        aria-label={whose(st('common_close'), title)}
        hitSlop={15}
        disabled={closing}
        onPress={() => onClose(id)}
      >
        <X size={14} color={theme.secondary} />
      </TouchableOpacity>
    </View>
  );
};

/** Notices at the top of the screen, the first one in front. Touches beside them reach the page. */
export const BannerStackComponent = ({
  banners,
  topOffset,
  ...shared
}: Shared & { banners: InAppBanner[]; topOffset: number }) => (
  <View pointerEvents="box-none" style={[styles(shared.theme).stack, { top: topOffset }]}>
    {banners.map((banner, index) => (
      <BannerCardComponent key={banner.id} banner={banner} index={index} {...shared} />
    ))}
  </View>
);

const styles = createStyles((t) => ({
  stack: { position: 'absolute', start: 0, end: 0, paddingHorizontal: 16, zIndex: 999 },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: corner.card,
    backgroundColor: t.raised,
    boxShadow: t.isLight ? '0 4px 16px rgba(0, 0, 0, 0.12)' : '0 4px 16px rgba(255, 255, 255, 0.06)',
  },
  next: { marginTop: 8 },
  notice: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  icon: { width: 24, height: 24 },
  texts: { flex: 1 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  content: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  action: { marginTop: 8, ...font.body, fontWeight: '600', color: t.link },
}));

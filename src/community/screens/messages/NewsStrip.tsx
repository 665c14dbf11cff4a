import Megaphone from 'lucide-react-native/icons/megaphone';
import { Text, View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { latestAnnouncements } from '@/community/messages/announcements';
import type { Message } from '@/community/messages/message';
import { markMessageRead } from '@/community/messages/reading';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { openActivity } from '@/component/link/openActivity';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { Carousel } from '@/component/view/Carousel';
import { useQuery } from '@/network/query/useQuery';

const open = (announcement: Message) => {
  const { id, location } = announcement;
  markMessageRead(id);
  if (location) openActivity({ url: location, activityId: id, placement: 'home_news' });
  else openLazySheet(() => import('./AnnouncementSheet'), { announcement }, 320);
};

/** What the exchange announces, in one line; nothing where there is nothing. */
export default function NewsStrip() {
  const style = useStyle(styles);
  const { secondary, secondarySub } = useTheme();
  const isActive = usePageActive();
  const userId = useAccountInfoUserId() ?? '';
  const { data, isLoading } = useQuery({
    ...latestAnnouncements(userId),
    enabled: isActive && userId !== '',
  });
  if (isLoading)
    return (
      <View style={style.line}>
        <View style={style.ghost} />
      </View>
    );
  if (!data?.length) return null;
  return (
    <Carousel isRunning={isActive}>
      {data.map((announcement) => (
        <TouchableOpacity
          key={announcement.id}
          role="button"
          onPress={() => open(announcement)}
          style={style.line}
        >
          <Megaphone size={16} color={secondary} />
          <Text numberOfLines={1} style={style.title}>
            {announcement.title}
          </Text>
          <ForwardArrow size={16} color={secondarySub} />
        </TouchableOpacity>
      ))}
    </Carousel>
  );
}

const styles = createStyles((t) => ({
  line: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 16 },
  ghost: { width: '64%', height: 16, borderRadius: 4, backgroundColor: t.bgSub },
  title: { flex: 1, fontSize: 14, lineHeight: 20, color: t.accent },
}));

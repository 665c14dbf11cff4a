/*
 * Loads the latest announcements of the signed-in user and shows them in a carousel, where
 * pressing one opens it. The state of the page controls both halves: while it is inactive, the
 * query is disabled and the carousel doesn't run.
 */
import Megaphone from 'lucide-react-native/icons/megaphone';
import { Text, View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { latestAnnouncements } from '@/community/messages/announcements';
import { openMessage } from '@/community/messages/reading';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { Carousel } from '@/component/layout/Carousel';
import { useQuery } from '@/network/query/useQuery';

/** The latest announcements in a single line. Renders nothing if there are none, and for guests. */
export default function NewsStrip() {
  const style = useStyle(styles);
  const { secondary, secondarySub } = useTheme();
  const isActive = usePageActive();
  // Hooks can't be skipped for guests, so they get a placeholder id, and the same value then turns
  // the query off.
  const userId = useAccountInfoUserId() ?? '';
  const { data, isLoading } = useQuery({
    ...latestAnnouncements(userId),
    enabled: isActive && userId !== '',
  });
  // The placeholder uses the style of a real line, so its minimum height of 44 is already reserved
  // when the announcements arrive.
  if (isLoading)
    return (
      <View style={style.line}>
        <View style={style.skeleton} />
      </View>
    );
  // Covers an empty list as well as missing data, for example after a first request that failed.
  if (!data?.length) return null;
  return (
    <Carousel isRunning={isActive}>
      {data.map((announcement) => (
        <TouchableOpacity
          key={announcement.id}
          role="button"
          onPress={() => openMessage(announcement, 'home_news')}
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
  skeleton: { width: '64%', height: 16, borderRadius: corner.tag, backgroundColor: t.fill },
  title: { flex: 1, ...font.body, color: t.accent },
}));

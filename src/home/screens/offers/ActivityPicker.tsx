import { useEffect, useState } from 'react';
import { Text } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { type DeepLinkPages, whenDeepLinksEnabled } from '@/base/route/deepLinks';
import { useLocale } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedRows } from '@/component/list/PagedRows';
import { DecorativeImage } from '@/component/picture/DecorativeImage';
import { useQuery } from '@/network/query/useQuery';
import { activityBanners } from './activityBanner';

interface Activity {
  title: string;
  image: string;
  /** A web address, or the name of a page of the app. */
  url: string;
}

interface Props {
  /** Text for an empty list. */
  emptyState: string;
  onChoose: (activity: Activity) => void;
}

/**
 * Lets the user choose a current activity (a campaign of the exchange) for a post. Omits those that the app can't open, or whose
 * picture isn't on our own servers.
 */
export const ActivityPicker = ({ emptyState, onChoose }: Props) => {
  const style = useStyle(styles);
  const app_lang = useLocale();
  const { userId, createTime } = useAccountInfo();
  const list = useQuery(activityBanners({ isLogin: userId !== undefined, createTime, app_lang }, userId));
  // Pages that links can open, by name. Undefined while the app starts.
  const [pages, setPages] = useState<DeepLinkPages>();
  useEffect(() => whenDeepLinksEnabled(setPages), []);
  const rows =
    pages &&
    list.data?.flatMap(({ title, image, url = '' }) => {
      const canOpen = /^https:/i.test(url) || pages.has(url);
      const isImageTrusted = image !== undefined && trustedImageUrls([image]).length > 0;
      return canOpen && isImageTrusted ? [{ title, image, url }] : [];
    });
  return (
    <PagedRows rows={rows} list={list} emptyState={emptyState}>
      {(activity) => (
        <TouchableOpacity
          key={activity.title}
          role="button"
          onPress={() => onChoose(activity)}
          style={style.row}
        >
          <DecorativeImage source={activity.image} contentFit="cover" style={style.picture} />
          <Text style={style.title}>{activity.title}</Text>
        </TouchableOpacity>
      )}
    </PagedRows>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12 },
  picture: { width: 96, height: 48, borderRadius: corner.control, backgroundColor: t.fill },
  title: { flex: 1, ...font.body, fontWeight: '600', color: t.accent },
}));

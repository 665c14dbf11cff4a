/*
 * Lists the current activities as rows of a picture and a title, and hands the pressed one to the
 * caller. The query depends on the account and the language, its answer is narrowed to entries
 * that can be opened, and `PagedRows` gets both the rows and the query itself. What happens after
 * a choice is up to `onChoose`.
 */
import { Image } from 'expo-image';
import { Text } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useLocale } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedRows } from '@/component/list/PagedRows';
import { useQuery } from '@/network/query/useQuery';
import { activityBanners } from '../../offers/activityBanner';

interface Chosen {
  title: string;
  image: string;
  /** A web address, or a page of the app. */
  url: string;
}

interface Props {
  /** Said where nothing is on. */
  none: string;
  onChoose: (activity: Chosen) => void;
}

/** What the exchange offers its users now. Only what a picture and the name of a page can lead to is offered here. */
export const ChooseActivity = ({ none, onChoose }: Props) => {
  const style = useStyle(styles);
  const app_lang = useLocale();
  const { userId, createTime } = useAccountInfo();
  // Being signed in is told by the presence of a user id, so an empty id would still count as
  // signed in.
  const list = useQuery(activityBanners({ isLogin: userId !== undefined, createTime, app_lang }, userId));
  // Stays undefined while there is no data, which differs from an empty list. An entry needs a
  // picture and an address that starts with "https:" in any case, or else one without a question
  // mark: "Offers" stays, "Offers?id=5" is dropped.
  const rows = list.data?.flatMap(({ title, image, url }) =>
    image && url && (/^https:/i.test(url) || !url.includes('?')) ? [{ title, image, url }] : [],
  );
  return (
    <PagedRows rows={rows} list={list} none={none}>
      {(activity) => (
        <TouchableOpacity
          key={activity.title}
          role="button"
          onPress={() => onChoose(activity)}
          style={style.row}
        >
          <Image accessible={false} source={activity.image} contentFit="cover" style={style.picture} />
          <Text style={style.title}>{activity.title}</Text>
        </TouchableOpacity>
      )}
    </PagedRows>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12 },
  picture: { width: 96, height: 48, borderRadius: 8, backgroundColor: t.fill },
  title: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
}));

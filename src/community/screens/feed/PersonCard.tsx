/*
 * Shows an expert as a row with picture, name, introduction and number of followers, and opens the
 * expert's page by `id` when pressed. The component is memoised on `item`, so it renders again for
 * a new object but not for one changed in place.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { FeedItem } from '@/community/feed/feedItem';
import { isolatedName } from '@/community/people/isolatedName';
import { UserAvatar } from '@/community/views/UserAvatar';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

/** Card of an expert in a feed. */
export const PersonCard = memo(({ item }: { item: FeedItem<'kol_info'>['data'] }) => {
  const st = useStr();
  const style = useStyle(styles);
  // `followers` is `NaN` if the server omits it.
  const { id, name, introduction, followers } = item;
  // Missing details are left out one by one. A name that is empty gives way to a general word, and
  // an empty introduction takes no space. `NaN >= 0` is false, which hides an unknown number of
  // followers, whereas a real 0 is shown.
  return (
    <TouchableOpacity role="link" onPress={() => navigate('KolPage', { kolUserId: id })} style={style.card}>
      <UserAvatar person={item} size={48} />
      <View style={style.words}>
        <Text numberOfLines={1} style={style.name}>
          {isolatedName(name) || st('community_somebody')}
        </Text>
        {introduction !== '' && (
          <Text numberOfLines={2} style={style.text}>
            {introduction}
          </Text>
        )}
        {followers >= 0 && <Text style={style.text}>{st('feed_followers', { count: followers })}</Text>}
      </View>
      <ForwardArrow size={16} color={style.text.color} />
    </TouchableOpacity>
  );
});

const styles = createStyles((t) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    marginBottom: 12,
    padding: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  words: { flex: 1, minWidth: 0, gap: 2 },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
}));

/*
 * Renders the top of a profile: avatar, name, counters, introduction, links and one button. The
 * expert comes from the caller, while the counters are requested here by id and may arrive later.
 * Which button appears depends on `isExpert` and `isOwn`: following for other experts, editing for
 * one's own expert profile, and none for users who aren't experts.
 */
import ExternalLink from 'lucide-react-native/icons/external-link';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { type Expert, useKolInfo as useExpertCounters } from '@/community/people/expert';
import { isolatedName } from '@/community/people/isolatedName';
import { linkHost, urlClick } from '@/community/posts/openLink';
import { FoldableText } from '@/community/views/text/FoldableText';
import { UserAvatar } from '@/community/views/UserAvatar';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { ExpertFollowControl } from './ExpertFollowControl';

/**
 * The URL is also the React key, so the links of an expert need to be distinct. Only the host is
 * displayed, but the press opens the full URL.
 */
const Links = ({ links }: Pick<Expert, 'links'>) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <View style={style.links}>
      {links.map((url) => (
        <TouchableOpacity key={url} role="link" onPress={() => urlClick(url)} style={style.link}>
          <ExternalLink size={16} color={secondary} />
          {/* Cut long names at the start, as the end identifies the owner of the site. */}
          <Text numberOfLines={1} ellipsizeMode="head" style={style.host}>
            {linkHost(url)}
          </Text>
        </TouchableOpacity>
      ))}
    </View>
  );
};

/** Name, introduction and links of an expert, with a button to follow them. Also for users who aren't experts (`isExpert`). */
export const KolHeader = ({ expert, isOwn }: { expert: Expert; isOwn: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Numbers that the server omits are `NaN`.
  const counters = useExpertCounters(expert.id);
  const { name, introduction, links, isExpert } = expert;
  return (
    <View style={style.head}>
      <View style={style.who}>
        <UserAvatar person={expert} size={64} />
        <View style={style.words}>
          <Text role="heading" style={style.name}>
            {isolatedName(name) || st('community_somebody')}
          </Text>
          <Text style={style.counters}>
            {counters
              ? [
                  counters.followNum >= 0 && st('feed_followers', { count: counters.followNum }),
                  counters.likeNum >= 0 && st('kol_likes', { count: counters.likeNum }),
                ]
                  .filter(Boolean)
                  .join(' · ')
              : ' '}
          </Text>
        </View>
      </View>
      {introduction !== '' && <FoldableText text={introduction} />}
      {links.length > 0 && <Links links={links} />}
      {isExpert && !isOwn && <ExpertFollowControl expert={expert} />}
      {isExpert && isOwn && (
        <VButton text={st('kol_edit_profile')} onPress={() => navigate('EditProfilePage')} />
      )}
    </View>
  );
};

/**
 * Each link is at least 44 high to be easy to touch. The vertical margin of -8 takes back 16 of
 * that, so a single row of links uses 28 of the layout's height instead of 44.
 */
const styles = createStyles((t) => ({
  head: { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 12, gap: 12 },
  who: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  words: { flex: 1, gap: 2 },
  name: { ...font.title, fontWeight: '600', color: t.accent },
  counters: { ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
  links: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16, marginVertical: -8 },
  link: { minHeight: 44, maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 4 },
  host: { flexShrink: 1, ...font.body, color: t.accentSub },
}));

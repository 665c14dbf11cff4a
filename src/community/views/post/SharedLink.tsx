import Globe from 'lucide-react-native/icons/globe';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { isOwnSiteLink, linkHost, urlClick } from '@/community/posts/openLink';
import type { SharedLink as Link } from '@/community/posts/readAttachments';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FacebookIcon, XIcon, YouTubeIcon } from '@/component/icon/siteMarks';
import { AppMark } from '@/share/views/AppMark';

/** By host as `linkHost` returns it, without "www." */
const logos = new Map([
  ...['youtube.com', 'm.youtube.com', 'youtu.be'].map((host) => [host, YouTubeIcon] as const),
  ...['facebook.com', 'm.facebook.com', 'fb.com', 'fb.watch'].map((host) => [host, FacebookIcon] as const),
  ...['x.com', 'twitter.com', 'mobile.twitter.com'].map((host) => [host, XIcon] as const),
]);

/** Logo of a known site, or a general icon. */
const parseUrlForLogo = (url: string, host: string, color: string) => {
  if (isOwnSiteLink(url)) return <AppMark size={20} />;
  const Logo = logos.get(host) ?? Globe;
  return <Logo size={20} color={color} />;
};

/** A link in a post. The author chose its title, so the real host is always shown below. */
export const SharedLink = ({ link }: { link: Link }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { url } = link;
  // Hide titles that look like an address, as they could disguise the real one.
  const title = /^\S+\.\S+$/.test(link.title.trim()) ? '' : link.title;
  const host = linkHost(url);
  if (!host) return null;
  return (
    <TouchableOpacity role="link" onPress={() => urlClick(url)} style={style.row}>
      {parseUrlForLogo(url, host, secondary)}
      <View style={style.words}>
        {title !== '' && (
          <Text numberOfLines={2} style={style.title}>
            {title}
          </Text>
        )}
        {/* Never truncated: the end of a host name shows who owns the site. */}
        <Text style={title === '' ? style.title : style.host}>{host}</Text>
      </View>
      <Text style={style.open}>{st('home_tutorial_button_check')}</Text>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  words: { flex: 1, minWidth: 0 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  host: { ...font.label, color: t.secondary },
  open: { ...font.label, fontWeight: '600', color: t.accent },
}));

/*
 * Lists ready-made texts for several media, which the user can copy or share together with the own
 * invitation link. `channels` holds the translation keys and the icon of each medium, and the page
 * renders a `Channel` for each entry in that order. Each `Channel` builds its material from the
 * translated text and the user's code, and passes the same material to both of its buttons. As
 * long as there is no code, the texts can be read, but neither copied nor shared.
 */
import Bitcoin from 'lucide-react-native/icons/bitcoin';
import BookOpen from 'lucide-react-native/icons/book-open';
import CirclePlay from 'lucide-react-native/icons/circle-play';
import Copy from 'lucide-react-native/icons/copy';
import Newspaper from 'lucide-react-native/icons/newspaper';
import Tv from 'lucide-react-native/icons/tv';
import { ScrollView, Text, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ShareButton } from '@/component/button/ShareButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { GlobalHairLineWidth } from '@/component/layout/lines';
import { copyText } from '@/component/toast/copyText';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { inviteLink } from '@/share/links';

/** Media for recommending the exchange, each with a suitable text. */
const channels = [
  { name: 'rebate_channel_news', text: 'rebate_material_news', Icon: Newspaper },
  { name: 'rebate_channel_bitcoin', text: 'rebate_material_bitcoin', Icon: Bitcoin },
  { name: 'rebate_channel_blog', text: 'rebate_material_blog', Icon: BookOpen },
  { name: 'rebate_channel_youtube', text: 'rebate_material_youtube', Icon: CirclePlay },
  { name: 'rebate_channel_bilibili', text: 'rebate_material_bilibili', Icon: Tv },
] as const;

/**
 * The props are an entry of `channels`. Its `as const` keeps the keys as literal types instead of
 * plain strings, so a new medium only needs another entry there.
 */
const Channel = ({ name, text, Icon }: (typeof channels)[number]) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondarySub } = useTheme();
  // With a missing or empty code, `material` is falsy as well, and the buttons below depend on
  // that.
  const { referralCode } = useAccountInfo();
  // Without the user's code, friends would sign up without an inviter.
  const material = referralCode && `${st(text)}\n${inviteLink(referralCode)}`;
  // The text is cut to two lines only on the screen; the material contains all of it, with the
  // link on a line of its own. The check of `material` in `onPress` repeats `disabled`, because
  // TypeScript can't conclude from that prop that there is a string.
  return (
    <View style={style.row}>
      <View style={style.logo}>
        <Icon size={16} color={accent} />
      </View>
      <View style={style.words}>
        <Text style={style.name}>{st(name)}</Text>
        <Text numberOfLines={2} style={style.text}>
          {st(text)}
        </Text>
      </View>
      <View style={style.buttons}>
        <TouchableOpacity
          aria-label={st('rebate_copy', { name: st(name) })}
          disabled={!material}
          onPress={() => material && copyText(material)}
          style={style.button}
        >
          <Copy size={20} color={material ? accent : secondarySub} />
        </TouchableOpacity>
        <ShareButton onPress={material ? () => void shareOrCopy(material) : undefined} />
      </View>
    </View>
  );
};

/** Texts with the user's invitation link, to copy and share. */
export default function InvitationMaterials() {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <SignedInPage title={st('rebate_materials')}>
      <ScrollView contentContainerStyle={style.page}>
        <Text role="heading" style={style.title}>
          {st('rebate_materials_title')}
        </Text>
        <Text style={style.intro}>{st('rebate_materials_text')}</Text>
        {channels.map((channel) => (
          <Channel key={channel.name} {...channel} />
        ))}
      </ScrollView>
    </SignedInPage>
  );
}

/**
 * The negative margin of `buttons` moves them 12 into the page's padding of 16, so 4 remain to the
 * edge. The copy button can then be 48 wide for an icon of 20 without a wide gap at the end of the
 * row.
 */
const styles = createStyles((t) => ({
  page: { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  title: { ...font.title, fontWeight: '600', color: t.accent },
  intro: { marginTop: 8, marginBottom: 16, ...font.large, color: t.secondary },
  row: {
    minHeight: 70,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 8,
    borderTopWidth: GlobalHairLineWidth,
    borderColor: t.divider,
  },
  logo: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  words: { flex: 1 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
  buttons: { flexDirection: 'row', marginEnd: -12 },
  button: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
}));

/*
 * Builds the sheet for an individual offer and pushes it on the app's sheets. Membership is read
 * once, in `VipTrialSheet`, and reaches the nested parts through a context, so they pick gold or
 * plain colours without a prop. Whether the offer has progress decides the layout: with it, each
 * group and the advisor get a frame of their own; without it, they share one. The contact buttons
 * stay below the frames in both cases.
 */
import { createContext, type ReactNode, useContext } from 'react';
import { Text, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { isVip } from '@/account/vip/levels';
import type { VipOffer } from '@/account/vip/serviceWindow';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { GradientFill } from '@/component/drawing/GradientFill';
import { Commons } from '@/component/link/Commons';
import { DecorativeImage } from '@/component/picture/DecorativeImage';
import { RoundImageView } from '@/component/picture/RoundImageView';
import { FractionBar } from '@/component/progress/FractionBar';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { report } from '@/network/report/analytics';
import { GradientText } from './GradientText';

/** Members see gold cards, and users with a trial offer plain ones. */
const IsGoldContext = createContext(false);

/**
 * The gold border is made of two boxes: the outer gradient shows only in the one pixel that the
 * inner box leaves free. Each `GradientFill` comes before the other children, so that they are
 * painted on top of it.
 */
const Frame = ({ children }: { children: ReactNode }) => {
  const style = useStyle(styles);
  // The context is read in every render, before the early return, so the order of hooks stays the
  // same.
  if (!useContext(IsGoldContext)) return <View style={[style.card, style.plain]}>{children}</View>;
  return (
    <View style={style.goldBorder}>
      <GradientFill colors={['#C6A96C', '#5A4223']} end={[1, 1]} />
      <View style={[style.card, style.gold]}>
        <GradientFill colors={['#3A3027', '#16120E']} end={[0.85, 1]} />
        {children}
      </View>
    </View>
  );
};

/**
 * Both texts are cut after one line, as `Group` gives its items a fixed height that a second line
 * would exceed.
 */
const TitleAndSubtitle = ({ title, subtitle }: { title: string; subtitle?: string }) => {
  const style = useStyle(styles);
  const isGold = useContext(IsGoldContext);
  return (
    <View style={style.texts}>
      <Text numberOfLines={1} style={[style.name, isGold && style.goldName]}>
        {title}
      </Text>
      {subtitle && (
        <Text numberOfLines={1} style={[style.subtitle, isGold && style.goldSubtitle]}>
          {subtitle}
        </Text>
      )}
    </View>
  );
};

const headerText = { ...font.large, fontWeight: '600' } as const;

/**
 * The height is chosen for the group as a whole: if one of three items has a subtitle, all three
 * are 39 high, and without subtitles all are 28, like the icon. Each group decides for itself, so
 * two groups can differ.
 */
const Group = ({ title, items }: NonNullable<VipOffer['privileges']>[number]) => {
  const style = useStyle(styles);
  // A gold frame is dark in both themes, so its title needs the light gradient even in the light
  // theme. The dark gradient is only for plain frames there.
  const { isDark } = useTheme();
  const isGold = useContext(IsGoldContext);
  // One subtitle makes all items of the group higher, so that they stay equal.
  const height = items.some(({ subtitle }) => subtitle) ? 39 : 28;
  return (
    <View>
      <View style={style.header}>
        <GradientText
          text={title}
          style={headerText}
          colors={isDark || isGold ? ['#FBE6B8', '#D9B36A'] : ['#8F6A25', '#6B4E1C']}
        />
      </View>
      <View style={style.items}>
        {items.map((item) => (
          <View key={item.title} style={[style.item, { height }]}>
            <DecorativeImage source={item.icon} contentFit="cover" style={style.icon} />
            <TitleAndSubtitle title={item.title} subtitle={item.subtitle} />
          </View>
        ))}
      </View>
    </View>
  );
};

/**
 * The inner view wraps just the avatar, so the absolutely positioned dot sits at the avatar's
 * corner and not at the row's. The row has no fixed height here, unlike in `Group`, so the avatar
 * can set it.
 */
const Advisor = ({ avatar, name, role }: NonNullable<VipOffer['advisor']>) => {
  const style = useStyle(styles);
  return (
    <View style={style.item}>
      <View>
        <RoundImageView size={50} source={avatar} />
        <View style={style.online} />
      </View>
      <TitleAndSubtitle title={name} subtitle={role} />
    </View>
  );
};

/** Progress towards the offer. */
const Progress = ({ text = '', ratio = 0 }: NonNullable<VipOffer['progress']>) => {
  // The defaults replace undefined values only. Without a ratio the bar starts at 0. The text is
  // also the bar's label, so screen readers can tell what it measures.
  const style = useStyle(styles);
  return (
    <View style={style.progress}>
      <Text numberOfLines={1} style={style.subtitle}>
        {text}
      </Text>
      <FractionBar share={ratio} label={text} color="#C6A96C" />
    </View>
  );
};

const Contacts = ({ contacts, popupTrackEvent }: VipOffer) => {
  const style = useStyle(styles);
  // An offer without an event name still opens its link, only without a report.
  const open = (uri: string) => {
    if (popupTrackEvent) report(popupTrackEvent, { source: 'app' });
    Commons.openURL(uri);
  };
  // An empty row would still add its padding and a gap to the sheet. This return has to stay below
  // `useStyle`, as hooks can't follow an early return.
  if (!contacts?.length) return null;
  return (
    <View style={style.contacts}>
      {contacts.map(({ button_icon, button_text, contact_uri }) => (
        <TouchableOpacity
          key={contact_uri}
          role="button"
          onPress={() => open(contact_uri)}
          style={style.contact}
        >
          <GradientFill colors={['#342C25', '#110E0C']} end={[1, 1]} />
          {button_icon && (
            <DecorativeImage source={button_icon} contentFit="contain" style={style.contactIcon} />
          )}
          <Text numberOfLines={1} style={style.contactText}>
            {button_text}
          </Text>
        </TouchableOpacity>
      ))}
    </View>
  );
};

const VipTrialSheet = ({ offer, onClose }: { offer: VipOffer; onClose: () => void }) => {
  const { progress, privileges = [], advisor } = offer;
  // Read by a hook while the sheet is shown, so an open sheet changes its colours if the
  // membership changes.
  const isGold = isVip(useAccountInfo());
  const st = useStr();
  const style = useStyle(styles);
  // These elements are built once for both layouts. In separate frames the key has to be on the
  // outer element, so `Frame` takes it over from the group. Two groups and an advisor give three
  // frames with progress, and one without.
  const groups = privileges.map((group) => <Group key={group.title} {...group} />);
  // In the shared frame a line separates the advisor from the groups. It is left out if there are
  // no groups, as it would then be at the top of the frame with nothing above it.
  const advisorView = advisor && <Advisor {...advisor} />;
  // The provider has to enclose all frames: a part outside it would get the context's default and
  // look plain, even for members.
  return (
    <IsGoldContext value={isGold}>
      <SheetFrame title={st('vip_offer')} onClose={onClose} contentContainerStyle={style.content}>
        {progress ? (
          <>
            <Progress {...progress} />
            {groups.map((group) => (
              <Frame key={group.key}>{group}</Frame>
            ))}
            {advisorView && <Frame>{advisorView}</Frame>}
          </>
        ) : (
          <Frame>
            {groups}
            {advisorView && <View style={groups.length > 0 && style.separated}>{advisorView}</View>}
          </Frame>
        )}
        <Contacts {...offer} />
      </SheetFrame>
    </IsGoldContext>
  );
};

/**
 * Returns a function that shows the individual offer of the exchange for a user with a high level: privileges, a personal advisor,
 * and buttons to contact the exchange.
 */
export const useVipTrialSheet = () => (offer: VipOffer) =>
  appSheet.push({ content: <VipTrialSheet offer={offer} onClose={() => appSheet.dismiss()} /> });

/**
 * `overflow: 'hidden'` on the gold boxes and the contact buttons clips their gradients to the
 * rounded corners. `flexShrink` in `contactText` lets a long text be cut off within the button,
 * rather than push the content beyond its edges.
 */
const styles = createStyles((t) => ({
  content: { gap: 12, paddingHorizontal: 16 },
  card: { gap: 16, padding: 16, borderRadius: corner.card },
  plain: { backgroundColor: t.fill },
  // The border reduces the padding, so that the sheet has the same height with and without it.
  goldBorder: { padding: 1, borderRadius: corner.card, overflow: 'hidden' },
  gold: { padding: 15, borderRadius: 11, overflow: 'hidden' },
  header: { paddingBottom: 15.5, borderBottomWidth: 1, borderBottomColor: '#C6A96C55' },
  separated: { paddingTop: 15.5, borderTopWidth: 1, borderTopColor: '#C6A96C55' },
  items: { gap: 12, paddingTop: 16 },
  item: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  icon: { width: 28, height: 28 },
  texts: { flex: 1 },
  name: { ...font.body, color: t.accent },
  goldName: { color: '#F7DFA9' },
  subtitle: { ...font.label, color: t.secondary },
  goldSubtitle: { color: '#C9B48A' },
  online: {
    position: 'absolute',
    end: 0,
    bottom: 2,
    width: 12,
    height: 12,
    borderRadius: 6,
    borderWidth: 2,
    borderColor: '#FFFFFF',
    backgroundColor: t.green,
  },
  progress: { height: 47, justifyContent: 'center', gap: 8 },
  contacts: { flexDirection: 'row', gap: 12, paddingTop: 12 },
  contact: {
    flex: 1,
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: corner.control,
    overflow: 'hidden',
  },
  contactIcon: { width: 20, height: 20 },
  contactText: { flexShrink: 1, ...font.body, fontWeight: '600', color: '#F7DFA9' },
}));

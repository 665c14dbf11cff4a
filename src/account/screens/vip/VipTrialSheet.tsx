/*
 * Shows an offer in a sheet whose height is fixed before it opens. `showVipTrialSheet` works out
 * the height from the offer's data and pushes the sheet with the offer as its props. The sheet
 * then lays out the parts that the offer has, one below the other, and ends with the contact
 * buttons. These report the press, if the offer names an event, and open a link.
 */
import { Image } from 'expo-image';
import { Dimensions, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Commons } from '@/component/link/Commons';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { report } from '@/network/report/analytics';
import { RoundImageView } from '../../views/RoundImageView';
import type { VipOffer } from '../../vip/serviceWindow';
import { trialSheetHeight } from '../../vip/trialSheetHeight';

const Contacts = ({ contacts, popupTrackEvent }: VipOffer) => {
  const style = useStyle(styles);
  // The report comes first, before the link can take the user out of the app. Without an event
  // name the link opens unreported.
  const open = (uri: string) => {
    if (popupTrackEvent) report(popupTrackEvent, { source: 'app' });
    Commons.openURL(uri);
  };
  return (
    <View style={style.contacts}>
      {contacts?.map(({ button_icon, button_text, contact_uri }) => (
        <TouchableOpacity key={contact_uri} onPress={() => open(contact_uri)} style={style.contact}>
          {button_icon && <Image source={button_icon} contentFit="contain" style={style.contactIcon} />}
          <Text numberOfLines={1} style={style.contactText}>
            {button_text}
          </Text>
        </TouchableOpacity>
      ))}
    </View>
  );
};

const VipTrialSheet = (offer: VipOffer) => {
  // Parts of the offer are optional: a missing list of privileges gives no cards, and a missing
  // advisor no last card. Titles serve as React keys, so they must differ within their list.
  const { progress, privileges = [], advisor } = offer;
  const st = useStr();
  const style = useStyle(styles);
  return (
    <SheetFrame title={st('vip_offer')} onClose={() => appSheet.dismiss()}>
      <View style={style.blocks}>
        {progress?.text && <Text style={style.subtitle}>{progress.text}</Text>}
        {privileges.map(({ title, items }) => (
          <View key={title} style={style.card}>
            <Text style={style.group}>{title}</Text>
            {items.map((item) => (
              <View key={item.title} style={style.item}>
                <Image source={item.icon} contentFit="cover" style={style.icon} />
                <View style={style.words}>
                  <Text style={style.name}>{item.title}</Text>
                  {item.subtitle && <Text style={style.subtitle}>{item.subtitle}</Text>}
                </View>
              </View>
            ))}
          </View>
        ))}
        {advisor && (
          <View style={[style.card, style.item]}>
            <RoundImageView size={48} source={advisor.avatar} />
            <View style={style.words}>
              <Text style={style.name}>{advisor.name}</Text>
              <Text style={style.subtitle}>{advisor.role}</Text>
            </View>
          </View>
        )}
        <Contacts {...offer} />
      </View>
    </SheetFrame>
  );
};

/**
 * Added to the height of the offer's content, which doesn't include the top of the sheet.
 */
const handleAndTitle = 56;

/** Shows what the exchange offers a user of a high level. */
export const showVipTrialSheet = (offer: VipOffer) => {
  // The sheet covers at most 85% of the window. In a window of 800 the limit is 680: content of
  // 500 gives a sheet of 556, but content of 700 would need 756 and gets 680. The window is
  // measured at each call, so an open sheet keeps its height if the window changes.
  const highest = Math.floor(Dimensions.get('window').height * 0.85);
  // A single snap point gives the sheet just one height.
  appSheet.push({
    content: <VipTrialSheet {...offer} />,
    snapPoints: [Math.min(trialSheetHeight(offer) + handleAndTitle, highest)],
  });
};

/**
 * Borders have this colour in both themes, but group titles only in the dark one; light
 * backgrounds get a darker tone.
 */
const gold = '#C6A96C';

/**
 * `trialSheetHeight` gets only the offer and can't measure these styles. After a change of
 * paddings, gaps or line heights here, check that its result still fits.
 */
const styles = createStyles((t) => ({
  blocks: { gap: 12 },
  card: { gap: 12, padding: 16, borderRadius: 12, borderWidth: 1, borderColor: gold },
  group: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.isLight ? '#7A5F2B' : gold },
  item: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  icon: { width: 28, height: 28 },
  words: { flex: 1 },
  name: { fontSize: 14, lineHeight: 20, color: t.accent },
  subtitle: { fontSize: 12, lineHeight: 16, color: t.secondary },
  contacts: { flexDirection: 'row', gap: 12 },
  contact: {
    flex: 1,
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 8,
    backgroundColor: '#342C25',
  },
  contactIcon: { width: 20, height: 20 },
  contactText: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '600', color: '#F7CF7C' },
}));

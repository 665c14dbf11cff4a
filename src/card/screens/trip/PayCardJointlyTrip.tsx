/*
 * Puts together a promotional page from the shared gold components, with the introduction, a
 * numbered guide, the rules and links to further pages. Its main action is the button in the
 * footer: the press goes through `withSignIn` before the booking link is opened outside of this
 * page's own navigation. The link is prepared while rendering, and the press only uses the
 * finished value.
 */
import Building2 from 'lucide-react-native/icons/building-2';
import { StyleSheet, Text, View } from 'react-native';
import { requireSignInFor } from '@/account/views/forUsers';
import { navigate } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { BenefitPage } from '@/card/views/gold/BenefitPage';
import { BenefitSection } from '@/card/views/gold/BenefitSection';
import { BenefitTitle } from '@/card/views/gold/BenefitTitle';
import { gold } from '@/card/views/gold/gold';
import { GoldButton } from '@/card/views/gold/GoldButton';
import { GradientBorderCard } from '@/card/views/gold/GradientBorderCard';
import { SloganText } from '@/card/views/gold/SloganText';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { Commons } from '@/component/link/Commons';
import { RebateRules } from './RebateRules';
import { TripIllustration } from './TripIllustration';
import { useCreateTripLink } from './tripLink';

/** Bookings of guests bring no cashback, as it is assigned by the user's id in the link. */
const withSignIn = requireSignInFor('card_trip_part');

/**
 * Pairs of a text and the page that it opens. `as const` keeps the exact names, so that `st` and
 * `navigate` can check them. The page is also the key of its row, so it may appear only once.
 */
const links = [
  ['card_trip_orders', 'PayCardTripOrders'],
  ['card_trip_more', 'PayCardJointlyTripRates'],
] as const;

/** Introduces cashback on trips. They are booked on the website of a partner. */
export default function PayCardJointlyTrip() {
  const st = useStr();
  // Both calls are hooks and can't be moved into the press handler. The handler uses the link of
  // the latest render, which follows a change of the language.
  const link = useCreateTripLink(useLocale());
  // On a page with a width of 375, the uncovered part of the picture is about 216 high.
  // `RebateRules` starts closed here, unlike on the page with the rates.
  return (
    <BenefitPage
      picture={<TripIllustration />}
      // Part of the picture above the text, as a fraction of the page's width.
      uncoveredHeight={0.575}
      footer={<GoldButton title={st('card_trip_book')} onPress={withSignIn(() => Commons.openURL(link))} />}
    >
      <View style={styles.hero}>
        <BenefitTitle title={st('card_trip_title')} />
        <SloganText text={st('card_trip_slogan')} />
        <Text style={styles.intro}>{st('card_trip_part')}</Text>
      </View>
      <GradientBorderCard style={styles.hotels}>
        <Building2 size={32} strokeWidth={1.25} color={gold.title} />
        <Text role="heading" style={styles.title}>
          {st('card_trip_hotels')}
        </Text>
      </GradientBorderCard>
      <BenefitSection
        isNumbered
        title="card_trip_guide"
        lines={['card_trip_guide_1', 'card_trip_guide_2', 'card_trip_guide_3']}
      />
      <RebateRules />
      <BenefitSection title="card_benefit_rules" lines={['card_trip_rule_1', 'card_trip_rule_3']} />
      <View style={styles.links}>
        {links.map(([title, page]) => (
          <TouchableOpacity key={page} role="link" onPress={() => navigate(page)} style={styles.linkRow}>
            <Text style={styles.linkText}>{st(title)}</Text>
            <ForwardArrow size={20} color={gold.quiet} />
          </TouchableOpacity>
        ))}
      </View>
    </BenefitPage>
  );
}

/**
 * These styles can be created once for the whole app, as their colors come from the constant
 * `gold` and not from the current theme. `overflow: 'hidden'` cuts the rows of links to the
 * rounded corners of their box.
 */
const styles = StyleSheet.create({
  hero: { alignItems: 'center', gap: 4 },
  intro: { ...font.body, textAlign: 'center', color: gold.quiet },
  hotels: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  title: { flex: 1, ...font.large, fontWeight: '600', color: gold.text },
  links: { borderRadius: corner.card, overflow: 'hidden', backgroundColor: gold.box },
  linkRow: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 16,
  },
  linkText: { flex: 1, ...font.body, color: gold.text },
});

/*
 * Renders the page of the pass from a single call of `useLounge`, which supplies the pass, the
 * credits, the code and the actions. Guests get a sign-in button as the footer and no redemption
 * section. For other users that section shows the price card or, once there is a code, the box
 * with the code; hiding the code brings the price card back. The area for credits and the bar of
 * links don't depend on being signed in.
 */
import { Fragment } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { BenefitPage } from '@/card/views/gold/BenefitPage';
import { gold } from '@/card/views/gold/gold';
import { GoldButton } from '@/card/views/gold/GoldButton';
import { GradientBorderCard } from '@/card/views/gold/GradientBorderCard';
import { SloganText } from '@/card/views/gold/SloganText';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { Commons } from '@/component/link/Commons';
import { AnimatedNumberV2 } from '@/component/text/AnimatedNumberV2';
import { hosts } from '@/network/request/requests';
import { BenefitCodeBox } from './BenefitCodeBox';
import { LoungeIllustration } from './LoungeIllustration';
import { RedemptionCard } from './RedemptionCard';
import { SignInForPass } from './SignInForPass';
import { useLounge } from './useLounge';

/**
 * Shared by the first entry of the bar and the link in the redemption card. The detail page calls
 * `useLounge` itself, so it needs no route parameters.
 */
const openDetail = () => navigate('VipLoungeDetail');

/**
 * `as const` keeps the titles as literal types instead of plain strings, so that they can serve as
 * message ids. They are also the React keys of the entries and must therefore differ. `hosts()` is
 * called on each press rather than when the module loads, so the link uses the host that applies
 * at that moment.
 */
const entries = [
  { title: 'card_lounge_how', open: openDetail },
  { title: 'card_lounge_find', open: () => Commons.openURL(`${hosts().webHost}/lounges`) },
  { title: 'card_lounge_travel', open: () => navigate('PayCardJointlyTrip') },
] as const;

/** Page of the airport lounge pass, which the owner of a VIP card can redeem with the card's credits. */
export default function VipLoungeBenefits() {
  const st = useStr();
  const num = useNum();
  // `hasVipCard` is undefined while the cards load. Only an explicit false shows the link to
  // `PayCardVipEntrance`, so it doesn't flash up during loading; until the credits are known, the
  // number is NaN. `isGuest` is also false at first, so the redemption section can appear before
  // the sign-in status is known. The card gets `redeemOrShowCode` only if there is an action: with
  // 99 credits and a price of 100 `lounge.action` is undefined, and so is `onUseNow`.
  const { isGuest, pass, credits, hasVipCard, retry, code, isBusy, ...lounge } = useLounge();
  return (
    <BenefitPage
      title={st('card_lounge_title')}
      picture={<LoungeIllustration />}
      uncoveredHeight={0.48}
      footer={isGuest ? <SignInForPass /> : undefined}
    >
      <View style={styles.slogan}>
        <SloganText text={st('card_lounge_slogan')} />
      </View>
      <View>
        <Text style={styles.label}>{st('card_lounge_credits')}</Text>
        {hasVipCard === false ? (
          <TouchableOpacity
            role="link"
            onPress={() => navigate('PayCardVipEntrance')}
            style={styles.noVipCard}
          >
            <Text style={styles.noVipCardText}>{st('card_lounge_no_vip')}</Text>
            <ForwardArrow size={16} color={gold.text} />
          </TouchableOpacity>
        ) : (
          <AnimatedNumberV2 text={num(credits ?? Number.NaN)} textStyle={styles.points} />
        )}
      </View>
      <View style={styles.bar}>
        {entries.map(({ title, open }, index) => (
          <Fragment key={title}>
            {index > 0 && <View style={styles.line} />}
            <TouchableOpacity onPress={open} style={styles.entry}>
              <Text numberOfLines={2} style={styles.entryText}>
                {st(title)}
              </Text>
            </TouchableOpacity>
          </Fragment>
        ))}
      </View>
      {!isGuest && (
        <View style={styles.section}>
          <Text role="heading" style={styles.title}>
            {st('card_lounge_redeem_section')}
          </Text>
          <GradientBorderCard>
            {code ? (
              <BenefitCodeBox code={code} onHide={lounge.hideCode} />
            ) : (
              <RedemptionCard
                benefit={pass}
                onViewDetail={openDetail}
                onUseNow={lounge.action && lounge.redeemOrShowCode}
                isBusy={isBusy}
              />
            )}
          </GradientBorderCard>
          {retry && <GoldButton isOutlined title={st('common_try_again')} onPress={retry} />}
        </View>
      )}
    </BenefitPage>
  );
}

/**
 * `entry` has `flex: 1`, so the entries share the width of the bar equally, whatever the length of
 * their texts. `line` is the divider in front of each entry but the first.
 */
const styles = StyleSheet.create({
  slogan: { alignItems: 'flex-start', marginBottom: 8 },
  label: { ...font.body, color: gold.quiet },
  noVipCard: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  noVipCardText: { flexShrink: 1, ...font.large, color: gold.text },
  points: { fontSize: 40, lineHeight: 50, fontWeight: '600', color: gold.text },
  bar: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: corner.card,
    backgroundColor: gold.box,
  },
  line: { width: 1, height: 20, backgroundColor: gold.line },
  entry: { flex: 1, minHeight: 52, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 4 },
  entryText: { ...font.body, textAlign: 'center', color: gold.quiet },
  section: { gap: 12 },
  title: { ...font.large, fontWeight: '700', color: gold.text },
});

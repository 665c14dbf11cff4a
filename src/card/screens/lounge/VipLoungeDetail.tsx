/*
 * Lays out the description, guide and rules of the pass, above a footer that follows the state
 * from `useLounge`. `renderFooter` returns the first case that applies: sign-in, code, action,
 * retry, missing credits, or nothing. The button in `end` scrolls to the end of the page, where
 * the guide and the rules are, through the ref given to `BenefitPage`.
 */
import Armchair from 'lucide-react-native/icons/armchair';
import BookOpen from 'lucide-react-native/icons/book-open';
import { useRef } from 'react';
import { type ScrollView, StyleSheet, Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { BenefitPage } from '@/card/views/gold/BenefitPage';
import { BenefitSection } from '@/card/views/gold/BenefitSection';
import { BenefitTitle } from '@/card/views/gold/BenefitTitle';
import { gold } from '@/card/views/gold/gold';
import { GoldButton } from '@/card/views/gold/GoldButton';
import { GradientBorderCard } from '@/card/views/gold/GradientBorderCard';
import { SloganText } from '@/card/views/gold/SloganText';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BenefitCodeBox } from './BenefitCodeBox';
import { BenefitDesc, PayCardBenefitDescScene } from './BenefitDesc';
import { LoungeIllustration } from './LoungeIllustration';
import { SignInForPass } from './SignInForPass';
import { useLounge } from './useLounge';

/** Details and rules of the lounge pass, with a button to redeem it. */
export default function VipLoungeDetail() {
  const st = useStr();
  const num = useNum();
  const { isGuest, pass, credits, action, retry, code, hideCode, redeemOrShowCode, isBusy } = useLounge();
  // `current` is null until a scroll view is attached, hence the optional call in the handler of
  // the guide button.
  const scroll = useRef<ScrollView>(null);
  // The order of the checks matters, because several can hold at once. For a redeemed pass
  // `action` is still "showCode" while its code is displayed; if `action` were tested before
  // `code`, the button would stay and the code would never appear.
  const renderFooter = () => {
    // The query for benefits is disabled for guests, so the checks below, which wait for a pass or
    // an action, could leave them without a button.
    if (isGuest) return <SignInForPass />;
    if (code) return <BenefitCodeBox code={code} onHide={hideCode} />;
    // `redeemOrShowCode` decides by the same `action` as the title does, so the label matches what
    // a press starts.
    if (action)
      return (
        <GoldButton
          title={st(action === 'showCode' ? 'card_lounge_code_show' : 'pay_card_lounge_redeem_button')}
          isDisabled={isBusy}
          onPress={redeemOrShowCode}
        />
      );
    // Must come before the next check: after a failed request `pass` is undefined, and the footer
    // would be empty instead of offering another attempt.
    if (retry) return <GoldButton isOutlined title={st('common_try_again')} onPress={retry} />;
    // Without both numbers there is nothing to compare. Past this line the pass is known but
    // allows no action, so it isn't redeemed and the credits don't reach its price, for example 99
    // of 100.
    if (!pass || credits === undefined) return undefined;
    return (
      <Text style={styles.missingCredits}>
        {st('card_lounge_missing', { have: num(credits), need: num(pass.need_points) })}
      </Text>
    );
  };
  // Without a pass this is "card_lounge_open" as well, but the text is rendered only once `pass`
  // is there, so loading isn't mistaken for an open pass.
  const status = pass && pass.cur_exchange_times > 0 ? 'futures_trial_coupons_redeemed' : 'card_lounge_open';
  return (
    <BenefitPage
      scroll={scroll}
      picture={<LoungeIllustration />}
      // A fraction of the page's width.
      uncoveredHeight={0.5}
      footer={renderFooter()}
      end={
        <TouchableOpacity
          aria-label={st('card_lounge_guide')}
          onPress={() => scroll.current?.scrollToEnd()}
          style={styles.help}
        >
          <BookOpen size={20} color="#FFFFFF" />
        </TouchableOpacity>
      }
    >
      <View style={styles.hero}>
        <BenefitTitle title={st('pay_card_lounge_pp_card_title')} />
        <SloganText text={st('card_lounge_slogan')} />
        {pass && <Text style={styles.status}>{st(status)}</Text>}
      </View>
      <GradientBorderCard>
        <Text role="heading" style={styles.title}>
          {st('card_lounge_title')}
        </Text>
        <View style={styles.about}>
          <Armchair size={36} strokeWidth={1.25} color={gold.title} />
          <View style={styles.line} />
          <Text style={styles.text}>{st('pay_card_lounge_pp_card_subtitle')}</Text>
        </View>
      </GradientBorderCard>
      <BenefitDesc scene={PayCardBenefitDescScene.PAY_CARD_LOUNGE} />
      <BenefitSection
        isNumbered
        title="card_lounge_guide"
        lines={['card_lounge_guide_1', 'card_lounge_guide_2', 'card_lounge_guide_3']}
      />
      <BenefitSection title="card_benefit_rules" lines={['card_lounge_rule_code']} />
    </BenefitPage>
  );
}

/**
 * `line` sets no height: `alignSelf: 'stretch'` makes the divider as tall as its row, although
 * `about` centers its other children. `help` gives the icon of size 20 an area of 48 by 48 to
 * press.
 */
const styles = StyleSheet.create({
  help: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  hero: { alignItems: 'flex-start', gap: 4 },
  status: { ...font.label, color: gold.text },
  title: { ...font.large, fontWeight: '700', color: gold.text, marginBottom: 12 },
  about: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  line: { width: 1, alignSelf: 'stretch', backgroundColor: gold.line },
  text: { flex: 1, ...font.body, color: gold.quiet },
  missingCredits: { ...font.body, textAlign: 'center', color: gold.quiet },
});

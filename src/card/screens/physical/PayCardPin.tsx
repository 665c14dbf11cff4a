/*
 * Lets the user open the issuer's page for the PIN inside the app. `PayCardPin` finds the card by
 * its route parameter and gives it to `Pin`, which shows `PinIntroduction` until `openPinPage` has
 * obtained an address, and a web view in its place afterwards. `useSecret` holds that address, and
 * its presence picks both the content and the footer button. The scheme of the address is checked
 * before the web view can receive it, and `finish` drops it before leaving the page.
 */
import EyeOff from 'lucide-react-native/icons/eye-off';
import { ScrollView, Text, View } from 'react-native';
import Animated, { FadeInDown, ReduceMotion, ZoomIn } from 'react-native-reanimated';
import { map } from 'rxjs';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { canManageCard, kindOf } from '@/card/kinds';
import type { Card } from '@/card/terms';
import { useCard } from '@/card/useCards';
import { requestPinPage } from '@/card/verification/secrets';
import { useSecret } from '@/card/verification/useSecret';
import { CardCaption } from '@/card/views/CardCaption';
import { CardFace } from '@/card/views/CardFace';
import { CardPage } from '@/card/views/CardPage';
import { gold } from '@/card/views/gold/gold';
import { GoldButton } from '@/card/views/gold/GoldButton';
import { VipTheme } from '@/card/views/gold/VipTheme';
import { PageBackgroundLight } from '@/card/views/PageBackgroundLight';
import { usePayCardSize } from '@/card/views/usePayCardSize';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { VButton } from '@/component/button/VButton';
import { PageFooter } from '@/component/page/PageFooter';
import { WebViewPage } from '@/component/web/WebViewPage';
import { isSandboxed } from '@/platform/build/isSandboxed';
import { VipPinTexts } from './VipPinTexts';

/** Dots that stand for the PIN. They appear one after another, at intervals of `digitDelay` milliseconds. */
const digits = [0, 1, 2, 3];
/**
 * Added to a start of 200 ms, by which time the card has faded in, so the four dots start at 200,
 * 320, 440 and 560 ms.
 */
const digitDelay = 120;

/**
 * Both designs show the same title and tip. VIP cards add the name of their kind and use gold
 * dots. The dots are decoration, so they are hidden from screen readers, and the animations follow
 * the system's setting for reduced motion.
 */
const PinIntroduction = ({ card }: { card: Card }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { card_width: width } = usePayCardSize();
  const isVip = card.card_type === 'VIP';
  return (
    <ScrollView contentContainerStyle={style.content}>
      <Animated.View entering={FadeInDown.duration(200).reduceMotion(ReduceMotion.System)}>
        <CardFace card={card} width={width} />
      </Animated.View>
      <View aria-hidden style={style.dots}>
        {digits.map((index) => (
          <Animated.View
            key={index}
            entering={ZoomIn.delay(200 + index * digitDelay).reduceMotion(ReduceMotion.System)}
            style={[style.dot, isVip && { backgroundColor: gold.title }]}
          />
        ))}
      </View>
      {isVip ? (
        <VipPinTexts
          tips={st('card_pin_vip_tip')}
          headline={st('card_pin_title')}
          caption={st(kindOf(card).name)}
        />
      ) : (
        <>
          <CardCaption title={st('card_pin_title')} />
          <View style={style.tip}>
            <EyeOff size={16} color={secondary} />
            <Text style={style.tipText}>{st('card_pin_vip_tip')}</Text>
          </View>
        </>
      )}
    </ScrollView>
  );
};

/** Opens the issuer's page for the PIN. Its address works only once, and is kept only while the page is visible. */
const Pin = ({ card }: { card: Card }) => {
  const st = useStr();
  const style = useStyle(styles);
  // `page` is empty before `reveal` succeeds and after `forget`. An error thrown inside `map`
  // becomes an error of the request, so a rejected address doesn't get into `page`.
  const { secret: page, isBusy, reveal, forget } = useSecret<{ url: string }>();
  const openPinPage = () =>
    reveal(
      requestPinPage(card).pipe(
        map((response) => {
          const isEncrypted = /^https:\/\//i.test(response.url);
          const isLocalTest = isSandboxed() && /^http:\/\//i.test(response.url);
          // Without encryption, others could read the PIN.
          if (!isEncrypted && !isLocalTest) throw new Error(st('card_pin_failed'));
          return response;
        }),
      ),
    );
  // The issuer doesn't report whether a PIN was set, so the user confirms it.
  const finish = () => {
    // Removes the web view right away, instead of leaving the address in memory until the screen
    // is unmounted.
    forget();
    goBack();
  };
  // The footer holds the only button that requests the page, so users who can't manage the card
  // see just the introduction.
  return (
    <>
      {page ? (
        <View style={style.page}>
          <WebViewPage url={page.url} isIncognito />
        </View>
      ) : (
        <>
          <PageBackgroundLight />
          <PinIntroduction card={card} />
        </>
      )}
      {canManageCard(card) && (
        <PageFooter>
          {page ? (
            <VButton text={st('card_pin_done')} onPress={finish} />
          ) : card.card_type === 'VIP' ? (
            <GoldButton isOutlined title={st('card_pin_choose')} isDisabled={isBusy} onPress={openPinPage} />
          ) : (
            <PrimaryButton title={st('card_pin_choose')} isDisabled={isBusy} onPress={openPinPage} />
          )}
        </PageFooter>
      )}
    </>
  );
};

/** Sets the PIN of a physical card, on a page of its issuer. */
export default function PayCardPin() {
  const st = useStr();
  // Without parameters, `card_id` is undefined, and both `useCard` and `CardPage` have to cope
  // with that.
  const { card_id } = useParams('PayCardPin') ?? {};
  return (
    <VipTheme isOn={useCard(card_id).card?.card_type === 'VIP'}>
      <CardPage title={st('card_manage_pin')} card_id={card_id}>
        {(card) => <Pin card={card} />}
      </CardPage>
    </VipTheme>
  );
}

/**
 * The radius of a dot is half its size, which makes it round. Its accent colour is the default,
 * which the gold colour overrides for VIP cards because it comes later in the style array.
 */
const styles = createStyles((t) => ({
  page: { flex: 1 },
  content: { alignItems: 'center', paddingHorizontal: 16, paddingTop: 16, paddingBottom: 24 },
  dots: { flexDirection: 'row', gap: 16, marginTop: 32 },
  dot: { width: 14, height: 14, borderRadius: 7, backgroundColor: t.accent },
  tip: { maxWidth: 320, flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: 24 },
  tipText: { flexShrink: 1, ...font.label, color: t.secondary },
}));

/*
 * Shows a sample card with a button on it, and reasons to get such a card below. The issuer
 * selects the sample, the caption and the card type that the order page opens with. Whether the
 * user is signed in decides both the button's text and where it leads, so the two change together.
 */
import Gauge from 'lucide-react-native/icons/gauge';
import Store from 'lucide-react-native/icons/store';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { CardIssuer } from '@/card/terms';
import { CardCaption } from '@/card/views/CardCaption';
import { CardFace } from '@/card/views/CardFace';
import { type Reason, Reasons } from '@/card/views/Reasons';
import { usePayCardSize } from '@/card/views/usePayCardSize';
import { EmptyCard } from './EmptyCard';

/**
 * Pairs of an icon and a text id. Outside the component, the array stays the same object in each
 * render.
 */
const reasons: readonly Reason[] = [
  [Store, 'card_offer_everywhere'],
  [TrendingUp, 'card_offer_earns'],
  [Gauge, 'card_none_worth_control'],
];

/** Introduction for users without a card: a sample, its advantages, and a button to order it. */
export const NoCard = ({ issuer }: { issuer: CardIssuer }) => {
  const st = useStr();
  const style = useStyle(styles);
  const isSignedIn = useIsLogin();
  // `EmptyCard` calculates its vertical position from the same `carousel_height`. The container
  // around the sample needs exactly this height, or the button is no longer centred on the card.
  const { card_width: width, carousel_height: height } = usePayCardSize();
  // `NORMAL` is the standard Visa card.
  const card_type = issuer === 'MASTER' ? 'MASTER' : 'NORMAL';
  // Users who aren't signed in go to the sign-in page, and the chosen `card_type` isn't passed
  // along.
  const order = () =>
    isSignedIn ? navigate('PayCardIntroductionMulti', { card_type }) : GotoSignInOrSignUpPage();
  return (
    <View style={style.page}>
      <View style={[style.card, { height }]}>
        <CardFace
          card={{ card_type, status: 'ACTIVE', card_info: { card_number: '', holder_name: '' } }}
          width={width}
          hasChip={false}
        />
        <EmptyCard text={st(isSignedIn ? 'card_order' : 'card_none_sign_in')} onPress={order} />
      </View>
      <CardCaption title={st(issuer === 'MASTER' ? 'card_none_master' : 'card_none_visa')} />
      <View style={style.reasons}>
        <Reasons reasons={reasons} />
      </View>
    </View>
  );
};

/**
 * `page` centres its children, so `reasons` needs `stretch` to get the full width.
 */
const styles = createStyles(() => ({
  page: { alignItems: 'center', paddingHorizontal: 16 },
  card: { alignItems: 'center', justifyContent: 'center' },
  reasons: { alignSelf: 'stretch', marginTop: 20 },
}));

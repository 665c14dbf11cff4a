import type { LucideIcon } from 'lucide-react-native';
import Gauge from 'lucide-react-native/icons/gauge';
import Store from 'lucide-react-native/icons/store';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { Text, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { MainButton } from '@/component/button/MainButton';
import type { CardIssuer } from '../../terms';
import { CardFace } from '../../views/CardFace';
import { useCardSize } from '../../views/useCardSize';

const reasons: readonly [Icon: LucideIcon, text: PlainMessageId][] = [
  [Store, 'card_none_worth_pay'],
  [TrendingUp, 'card_none_worth_earn'],
  [Gauge, 'card_none_worth_control'],
];

/** What a card would look like, what it is good for, and the way to one. */
export const NoCard = ({ issuer }: { issuer: CardIssuer }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const isSignedIn = useIsLogin();
  const { width } = useCardSize(1);
  const card_type = issuer === 'MASTER' ? 'MASTER' : 'NORMAL';
  const order = () =>
    isSignedIn ? navigate('PayCardIntroductionMulti', { card_type }) : GotoSignInOrSignUpPage();
  return (
    <View style={style.page}>
      <CardFace
        card={{ card_type, status: 'ACTIVE', card_info: { card_number: '', holder_name: '' } }}
        width={width}
      />
      <Text role="heading" style={style.title}>
        {st(issuer === 'MASTER' ? 'card_none_master' : 'card_none_visa')}
      </Text>
      <View style={style.reasons}>
        {reasons.map(([Icon, text]) => (
          <View key={text} style={style.reason}>
            <Icon size={20} strokeWidth={1.75} color={accent} />
            <Text style={style.text}>{st(text)}</Text>
          </View>
        ))}
      </View>
      <View style={style.button}>
        <MainButton title={st(isSignedIn ? 'card_order' : 'card_none_sign_in')} onPress={order} />
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { alignItems: 'center', paddingTop: 12, paddingHorizontal: 16 },
  title: {
    maxWidth: 300,
    marginTop: 24,
    fontSize: 20,
    lineHeight: 28,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
  },
  reasons: { alignSelf: 'stretch', marginTop: 20, gap: 14 },
  reason: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  text: { flex: 1, fontSize: 14, lineHeight: 20, color: t.accentSub },
  button: { alignSelf: 'stretch', marginTop: 28 },
}));

/*
 * Presents the family card with a tilted sample, a few selling points and the requirements for
 * ordering. One checklist feeds both the list of requirements and the order button, so the button
 * is enabled by the same state that hides the list. Ordering itself happens elsewhere: the button
 * opens step one of the application with the card type preset.
 */
import type { LucideIcon } from 'lucide-react-native';
import BadgeCheck from 'lucide-react-native/icons/badge-check';
import Gauge from 'lucide-react-native/icons/gauge';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import Wallet from 'lucide-react-native/icons/wallet';
import { ScrollView, Text, useWindowDimensions, View } from 'react-native';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { CardFace } from '@/card/views/CardFace';
import { PayCardHead } from '@/card/views/PayCardHead';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { ApplyRequirements } from './ApplyRequirements';
import { canStartApplication, useCardApplyChecklist } from './useCardApplyChecklist';

/**
 * Input for CardFace only, with the number and name left empty. `as const` keeps the type and
 * status as literals instead of plain strings.
 */
const sampleCard = {
  card_type: 'FAMILY',
  status: 'ACTIVE',
  card_info: { card_number: '', holder_name: '' },
} as const;

/**
 * Message ids of the bullet points, in the displayed order. Each also serves as a React key, so an
 * id may appear only once.
 */
const lines = ['card_family_line_order', 'card_family_line_pay', 'card_family_line_see'] as const;
/**
 * One box per entry, in this order. The title is the React key and has to be unique, whereas icons
 * and texts could repeat.
 */
const features: readonly [Icon: LucideIcon, title: PlainMessageId, text: PlainMessageId][] = [
  [Wallet, 'card_family_balance', 'card_family_balance_text'],
  [BadgeCheck, 'card_family_identity', 'card_family_identity_text'],
  [ShieldCheck, 'card_manage_safety', 'card_family_safety_text'],
  [Gauge, 'card_limit_title', 'card_family_quota_text'],
];

/**
 * A component of its own, so that its hooks, including the checklist, run only once SignedInOnly
 * renders it. In the page component they would run regardless.
 */
const Introduction = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // The sample card takes 40% of the window but at most 160: a width of 360 gives 144, and from
  // 400 on it stays at 160. This leaves the rest of the row to the text, which has `flex: 1`. The
  // hook renders again when the window is resized or rotated.
  const { width } = useWindowDimensions();
  // Family cards are VISA cards.
  const checklist = useCardApplyChecklist('VISA');
  // The requirements scroll with the content, while the footer stays outside the ScrollView, so
  // the order button remains visible, though disabled, until the application can start.
  return (
    <>
      <ScrollView contentContainerStyle={style.content}>
        <View style={style.header}>
          <View style={style.intro}>
            <Text role="heading" style={style.title}>
              {st('card_offer_family_shared')}
            </Text>
            {lines.map((line) => (
              <View key={line} style={style.line}>
                <View style={style.dot} />
                <Text style={style.text}>{st(line)}</Text>
              </View>
            ))}
          </View>
          <View style={style.picture}>
            <CardFace card={sampleCard} width={Math.min(160, width * 0.4)} />
          </View>
        </View>
        {features.map(([Icon, title, text]) => (
          <View key={title} style={style.feature}>
            <View style={style.icon}>
              <Icon size={20} strokeWidth={1.75} color={accent} />
            </View>
            <View style={style.texts}>
              <Text style={style.name}>{st(title)}</Text>
              <Text style={style.text}>{st(text)}</Text>
            </View>
          </View>
        ))}
        <ApplyRequirements checklist={checklist} />
      </ScrollView>
      <PageFooter>
        <PrimaryButton
          title={st('card_family_order')}
          isDisabled={!canStartApplication(checklist)}
          onPress={() => navigate('PayCardCreateStepOne', { card_type: 'FAMILY' })}
        />
      </PageFooter>
    </>
  );
};

/** Introduction of the family card, with a button to order one. */
export default function PayCardInterestsFamily() {
  const st = useStr();
  // The glow comes before the header and the content, so that they are drawn over it. Both it and
  // the header are outside SignedInOnly and don't depend on the user being signed in.
  return (
    <View style={useStyle(styles).page}>
      {/* Glow in the background. */}
      <PayCardHead />
      <PageHeader title={st('card_offer_family')} />
      <SignedInOnly>
        <Introduction />
      </SignedInOnly>
    </View>
  );
}

/**
 * `intro` and `texts` take the width left by the picture or icon next to them, so long
 * translations wrap instead of pushing it out of the row. The radii of `dot` and `icon` are half
 * their size, which makes them circles: 2 of 4, and 20 of 40.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { gap: 12, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingBottom: 12 },
  intro: { flex: 1, gap: 8 },
  title: { ...font.figure, fontWeight: '600', color: t.accent },
  line: { flexDirection: 'row', gap: 8 },
  dot: { width: 4, height: 4, marginTop: 8, borderRadius: 2, backgroundColor: t.secondary },
  picture: { transform: [{ rotate: '6deg' }] },
  feature: {
    flexDirection: 'row',
    gap: 12,
    padding: 16,
    borderWidth: 1,
    borderRadius: corner.card,
    borderColor: t.divider,
    backgroundColor: t.card,
  },
  icon: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 20,
    backgroundColor: t.fill,
  },
  texts: { flex: 1, gap: 2 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  text: { flexShrink: 1, ...font.body, color: t.secondary },
}));

import type { LucideIcon } from 'lucide-react-native';
import Copy from 'lucide-react-native/icons/copy';
import Info from 'lucide-react-native/icons/info';
import PackageCheck from 'lucide-react-native/icons/package-check';
import Send from 'lucide-react-native/icons/send';
import UserRoundPlus from 'lucide-react-native/icons/user-round-plus';
import { FlatList, Text, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, ThemeContext, useStyle, useTheme } from '@/base/theme/styles';
import { createThemeData, type Theme, ThemeName } from '@/base/theme/theme';
import { ColorMode } from '@/base/theme/tickerColors';
import { physicalShareUrl } from '@/card/invitation/physicalShareUrl';
import { sharePhysicalCard } from '@/card/invitation/sharePhysicalCard';
import { payCardApi } from '@/card/requests';
import type { InviteInfo } from '@/card/terms';
import { PayCardHead } from '@/card/views/PayCardHead';
import { showExplanation } from '@/component/alert/showExplanation';
import { MainButton } from '@/component/button/MainButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PageFoot } from '@/component/page/PageFoot';
import { PageHeader } from '@/component/page/PageHeader';
import { copyText } from '@/component/toast/copyText';
import { DateUtils } from '@/network/date/DateUtils';
import { useQuery } from '@/network/query/useQuery';
import { ArrowStep } from './ArrowStep';
import { InviteHero } from './InviteHero';

/** A night of its own, in both themes. */
const night: Theme = {
  ...createThemeData(ThemeName.dark, false, ColorMode.modern),
  bg: '#000000',
  card: '#121214',
};

const ways: [icon: LucideIcon, title: PlainMessageId, text: PlainMessageId][] = [
  [Send, 'card_invite_share', 'card_invite_share_text'],
  [UserRoundPlus, 'card_invite_order', 'card_invite_order_text'],
  [PackageCheck, 'card_invite_arrive', 'card_invite_arrive_text'],
];

const Ways = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { primarySub } = useTheme();
  return (
    <View style={style.ways}>
      {ways.map(([Icon, title, text], place) => (
        <View key={title} style={style.way}>
          <View style={style.side}>
            <View style={style.mark}>
              <Icon size={20} strokeWidth={1.75} color={primarySub} />
            </View>
            {place < ways.length - 1 && <View style={style.line} />}
          </View>
          <View style={style.wayWords}>
            <Text style={style.wayTitle}>{st(title)}</Text>
            <Text style={style.quiet}>{st(text)}</Text>
          </View>
        </View>
      ))}
    </View>
  );
};

const Explain = ({ title, text }: { title: string; text: string }) => {
  const st = useStr();
  const theme = useTheme();
  const explain = () => showExplanation({ title, content: text });
  return (
    <TouchableOpacity aria-label={`${title}: ${st('input_help')}`} hitSlop={14} onPress={explain}>
      <Info size={16} color={theme.secondary} />
    </TouchableOpacity>
  );
};

const Counter = ({ title, value, tip }: { title: string; value: number | undefined; tip?: string }) => {
  const style = useStyle(styles);
  const num = useNum();
  return (
    <View style={style.counter}>
      <Text style={style.count}>{num(value ?? NaN)}</Text>
      <View style={style.counterTitle}>
        <Text style={style.counterText}>{title}</Text>
        {tip !== undefined && <Explain title={title} text={tip} />}
      </View>
    </View>
  );
};

/** Until the figures are known there is no progress to show, which is not the same as none. */
const Progress = ({ info }: { info: InviteInfo | undefined }) => {
  const st = useStr();
  const style = useStyle(styles);
  const num = useNum();
  const { goal = NaN, received_count = NaN, invited_count, applied_count } = info ?? {};
  const share = Math.min(1, received_count / goal) || 0;
  const title = st('card_invite_goal');
  return (
    <>
      <View style={style.goal}>
        <Text style={style.goalTitle}>{title}</Text>
        <Explain title={title} text={st('card_invite_goal_tip')} />
        <Text style={style.goalCount}>
          {info ? st('card_invite_of', { count: num(received_count), goal: num(goal) }) : '--'}
        </Text>
      </View>
      <View
        role="progressbar"
        aria-label={title}
        aria-valuemax={goal || undefined}
        // Without one, it is known to be unknown.
        aria-valuenow={info && (received_count || 0)}
        style={style.track}
      >
        <View style={[style.bar, { width: `${share * 100}%` }]}>
          {share > 0 && share < 1 && <View style={style.barEnd} />}
        </View>
      </View>
      <View style={style.counters}>
        <Counter title={st('card_invite_INVITED')} value={invited_count} />
        <Counter title={st('card_invite_APPLIED')} value={applied_count} />
        <Counter
          title={st('card_invite_RECEIVED')}
          value={info && received_count}
          tip={st('card_invite_received_tip')}
        />
      </View>
    </>
  );
};

const Code = ({ code }: { code: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const name = st('card_invite_code');
  const copy = () => copyText(code);
  return (
    <TouchableOpacity
      disabled={!code}
      aria-label={`${name}, ${code || '--'}. ${st('card_details_copy', { name })}`}
      onPress={copy}
      style={style.code}
    >
      <Text style={style.quiet}>{name}</Text>
      <View style={style.codeValue}>
        <Text style={style.codeText}>{code || '--'}</Text>
        {code !== '' && <Copy size={16} color={accent} />}
      </View>
    </TouchableOpacity>
  );
};

const Guest = ({ guest: { uid, status, create_at } }: { guest: InviteInfo['list'][number] }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.guest}>
      <View style={style.guestWords}>
        <Text style={style.uid}>{uid}</Text>
        <Text style={style.quiet}>
          {create_at > 0 ? DateUtils.dateFormatter(create_at, 'YEAR_DAY') : '--'}
        </Text>
      </View>
      <Text style={[style.status, status === 'RECEIVED' && style.statusDone]}>
        {status ? st(`card_invite_${status}`) : '--'}
      </Text>
    </View>
  );
};

const Campaign = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { userId, referralCode = '' } = useAccountInfo();
  const isSignedIn = Boolean(userId);
  const { data: info, isLoading } = useQuery({ ...payCardApi.getInviteInfo(), enabled: isSignedIn });
  const code = info?.invite_code || referralCode;
  const link = physicalShareUrl(code);
  return (
    <View style={style.page}>
      <PayCardHead />
      <PageHeader title={st('word_invite_friends')} />
      <FlatList
        data={info?.list}
        keyExtractor={({ uid, create_at }) => `${uid}/${create_at}`}
        contentContainerStyle={style.content}
        ListHeaderComponent={
          <>
            <InviteHero />
            <View style={style.box}>
              <ArrowStep text={st('card_invite_how')} />
              <Ways />
              {isSignedIn && (
                <>
                  <ArrowStep text={st('card_invite_progress')} />
                  <Progress info={info} />
                  <Code code={code} />
                  <Text style={style.note}>{st('card_invite_note')}</Text>
                </>
              )}
            </View>
            {info !== undefined && info.list.length > 0 && (
              <Text role="heading" style={style.guests}>
                {st('card_invite_guests')}
              </Text>
            )}
          </>
        }
        renderItem={({ item }) => <Guest guest={item} />}
      />
      <PageFoot>
        {isSignedIn ? (
          <MainButton
            title={st('card_invite_button')}
            // An invitation without its code would be nobody's.
            isDisabled={!code && isLoading}
            onPress={() => void sharePhysicalCard(link)}
          />
        ) : (
          <MainButton title={st('card_invite_sign_in')} onPress={() => GotoSignInOrSignUpPage()} />
        )}
      </PageFoot>
    </View>
  );
};

/** Invites friends to a plastic card, and tells how far they have come. */
export default function PhysicalCardInvited() {
  return (
    <ThemeContext value={night}>
      <Campaign />
    </ThemeContext>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { paddingBottom: 24 },
  box: {
    marginHorizontal: 16,
    padding: 16,
    paddingTop: 24,
    borderRadius: corner.card,
    backgroundColor: t.card,
  },
  quiet: { ...font.label, color: t.secondary },

  ways: { marginTop: 20, marginBottom: 12 },
  way: { flexDirection: 'row', gap: 12 },
  side: { alignItems: 'center' },
  mark: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.primaryL1,
  },
  line: { flex: 1, width: 1, marginVertical: 4, backgroundColor: t.frame },
  wayWords: { flex: 1, paddingBottom: 20 },
  wayTitle: { ...font.body, fontWeight: '600', color: t.accent },

  goal: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 20 },
  goalTitle: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  goalCount: {
    marginStart: 'auto',
    ...font.body,
    color: t.accentSub,
    fontVariant: ['tabular-nums'],
  },
  track: { height: 12, marginTop: 12, borderRadius: corner.tag, overflow: 'hidden', backgroundColor: t.fill },
  bar: { height: 12, backgroundColor: t.primary },
  barEnd: { position: 'absolute', end: 0, width: 2, height: 12, backgroundColor: t.whiteFont },
  counters: { flexDirection: 'row', justifyContent: 'space-between', gap: 8, marginTop: 20 },
  counter: { flex: 1, alignItems: 'center', gap: 4 },
  count: { ...font.figure, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  counterTitle: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  counterText: { flexShrink: 1, ...font.label, textAlign: 'center', color: t.secondary },

  code: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    marginTop: 24,
    paddingHorizontal: 12,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  codeValue: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  codeText: {
    flexShrink: 1,
    ...font.large,
    fontWeight: '600',
    letterSpacing: 1,
    color: t.accent,
  },
  note: { marginTop: 12, ...font.tag, textAlign: 'center', color: t.secondary },

  guests: {
    paddingHorizontal: 16,
    paddingTop: 32,
    paddingBottom: 8,
    ...font.large,
    fontWeight: '600',
    color: t.accent,
  },
  guest: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  guestWords: { flex: 1 },
  uid: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  status: { ...font.label, color: t.accentSub },
  statusDone: { color: t.green },
}));

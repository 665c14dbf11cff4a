/*
 * Builds the screen of the invitation campaign. The exported component only sets the theme;
 * `Campaign` below it loads the data and lays out the page. A single `FlatList` scrolls everything
 * above the footer, with the picture, steps, progress and code as its header and the invited
 * friends as its rows. Account and query supply the code, the code goes into the link, and the
 * button in the footer shares that link. Guests see the picture and the steps, with a button to
 * sign in.
 */
import Copy from 'lucide-react-native/icons/copy';
import { FlatList, Text, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, ThemeContext, useStyle, useTheme } from '@/base/theme/styles';
import { createThemeData, type Theme, ThemeName } from '@/base/theme/theme';
import { ColorMode } from '@/base/theme/tickerColors';
import type { InviteInfo } from '@/card/benefitTerms';
import { payCardApi } from '@/card/requests';
import { PayCardHead } from '@/card/views/PayCardHead';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { copyText } from '@/component/toast/copyText';
import { DateUtils } from '@/network/date/DateUtils';
import { useQuery } from '@/network/query/useQuery';
import { ArrowStep } from './ArrowStep';
import { InviteHero } from './InviteHero';
import { InviteProgress } from './InviteProgress';
import { InviteSteps } from './InviteSteps';
import { physicalShareUrl } from './physicalShareUrl';
import { sharePhysicalCard } from './sharePhysicalCard';

/** The campaign is always dark, also in light mode. */
const campaignTheme: Theme = {
  // `false`: the colours of rising and falling prices aren't swapped.
  ...createThemeData(ThemeName.dark, false, ColorMode.modern),
  bg: '#000000',
  card: '#121214',
};

/**
 * Row that copies the invitation code when pressed. An empty `code` means that none is known: the
 * row is then disabled, reads "--" and has no copy icon.
 */
const Code = ({ code }: { code: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // Also goes into the label for screen readers, which joins name, code and action because the
  // whole row is a single control.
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

/** Friend with the progress of the card: "INVITED", "APPLIED" once it is ordered, "RECEIVED" once its arrival is confirmed. */
const InvitedUser = ({
  invitedUser: { uid, status, create_at },
}: {
  /**
   * Taken from the type of the list, so that it follows changes there. The list uses `uid` and
   * `create_at` together as the key of a row, so that pair has to be unique.
   */
  invitedUser: InviteInfo['list'][number];
}) => {
  // A `create_at` of 0 counts as unknown and reads "--", as does an empty `status`. Any other
  // status becomes part of a message id: "RECEIVED" is looked up as `card_invite_RECEIVED`, the
  // same text that titles the counter in `InviteProgress`. A new status therefore needs a message
  // of its own.
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.invitedUser}>
      <View style={style.invitedUserTexts}>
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

/**
 * Has to be rendered inside the `ThemeContext` of the campaign, because its styles and those of
 * its children are resolved from the nearest theme.
 */
const Campaign = () => {
  const st = useStr();
  const style = useStyle(styles);
  // The default keeps `code` from being undefined, so the checks below only have to deal with an
  // empty text.
  const { userId, referralCode = '' } = useAccountInfo();
  // Decides whether the query runs, whether progress and code are shown, and which button the
  // footer gets.
  const isSignedIn = Boolean(userId);
  // While `info` is undefined, the list has no rows, the heading above the friends is left out,
  // and `InviteProgress` shows its placeholders.
  const { data: info, isLoading } = useQuery({ ...payCardApi.getInviteInfo(), enabled: isSignedIn });
  // `||` instead of `??`, so that an empty `invite_code` falls back to the code of the account
  // too. If the account already has one, the share button is enabled before the query has
  // finished.
  const code = info?.invite_code || referralCode;
  // Also built without a code, since the button becomes available once loading ends, even if it
  // brought none.
  const link = physicalShareUrl(code);
  return (
    <View style={style.page}>
      {/* Glow in the background. */}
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
              <InviteSteps />
              {isSignedIn && (
                <>
                  <ArrowStep text={st('card_invite_progress')} />
                  <InviteProgress info={info} />
                  <Code code={code} />
                  <Text style={style.note}>{st('card_invite_note')}</Text>
                </>
              )}
            </View>
            {info !== undefined && info.list.length > 0 && (
              <Text role="heading" style={style.invitedUsers}>
                {st('card_invite_guests')}
              </Text>
            )}
          </>
        }
        renderItem={({ item }) => <InvitedUser invitedUser={item} />}
      />
      <PageFooter>
        {isSignedIn ? (
          <PrimaryButton
            title={st('card_invite_button')}
            // Waits for the code, as the user gets no credit without it. If loading fails, sharing still works.
            isDisabled={!code && isLoading}
            onPress={() => void sharePhysicalCard(link)}
          />
        ) : (
          <PrimaryButton title={st('card_invite_sign_in')} onPress={() => GotoSignInOrSignUpPage()} />
        )}
      </PageFooter>
    </View>
  );
};

/** Invites friends to order a physical card, and shows the progress. */
export default function PhysicalCardInvited() {
  // The provider must be above `Campaign`, as a component can't read a context that it provides
  // itself. The theme is a constant outside the component, so rendering again doesn't hand a new
  // value to everything that uses it.
  return (
    <ThemeContext value={campaignTheme}>
      <Campaign />
    </ThemeContext>
  );
}

/**
 * Shared by `Code`, `InvitedUser` and `Campaign`. As they all run under the campaign theme, `bg`
 * and `card` are the colours set there. Rows have a minimum height instead of a fixed one, so they
 * can grow with their text.
 */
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

  invitedUsers: {
    paddingHorizontal: 16,
    paddingTop: 32,
    paddingBottom: 8,
    ...font.large,
    fontWeight: '600',
    color: t.accent,
  },
  invitedUser: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  invitedUserTexts: { flex: 1 },
  uid: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  status: { ...font.label, color: t.accentSub },
  statusDone: { color: t.green },
}));

import BadgeCheck from 'lucide-react-native/icons/badge-check';
import Clock from 'lucide-react-native/icons/clock';
import Hourglass from 'lucide-react-native/icons/hourglass';
import IdCard from 'lucide-react-native/icons/id-card';
import ShieldAlert from 'lucide-react-native/icons/shield-alert';
import UserRound from 'lucide-react-native/icons/user-round';
import { Text, View } from 'react-native';
import { canCheckIdentity } from '@/account/kyc/canCheckIdentity';
import type { KycData } from '@/account/kyc/KycData';
import { canApplyForLevelOne, KycState, kycStateNames, kycStateOf } from '@/account/kyc/kycState';
import { RoundIcon } from '@/account/views/RoundIcon';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useKycFailure } from './useKycFailure';
import { useLevelTwo } from './useLevelTwo';

const icons = {
  [KycState.none]: { icon: UserRound, tone: 'quiet' },
  [KycState.levelOne]: { icon: IdCard, tone: 'quiet' },
  [KycState.review]: { icon: Hourglass, tone: 'quiet' },
  [KycState.failed]: { icon: ShieldAlert, tone: 'bad' },
  [KycState.levelTwo]: { icon: BadgeCheck, tone: 'good' },
} as const;

interface Props {
  kycData: KycData;
  /** Name of the calling page, for analytics. */
  kyc2From?: string;
  /** Hides the button to the level 1 form, which is right below the card. */
  isAboveForm?: boolean;
}

/** The level for which the user can apply now, and the text of its button. Undefined if there is none. */
const nextLevelOf = (kycData: KycData) => {
  // Users can skip level 1, and still apply for it while level 2 is under review or after it was rejected.
  if (canApplyForLevelOne(kycData)) return { level: 1, text: 'account_kyc_go_certify' } as const;
  const state = kycStateOf(kycData);
  // The exchange requires level 2 from these users, so they start with it.
  if (state === KycState.none) return { level: 2, text: 'account_kyc_go_certify' } as const;
  if (state === KycState.levelOne) return { level: 2, text: 'kyc_state_upgrade' } as const;
  return undefined;
};

/**
 * The user's verification state, with a button to apply for the next level. If level 2 was rejected, a second button below the
 * reason repeats it or opens support. Rejected users who can still apply for level 1 see both.
 */
export const KycStateCardView = ({ kycData, kyc2From, isAboveForm }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const startLevelTwo = useLevelTwo(kycData, { kyc2From });
  // Called once the server has deleted the failed verification. `isReset`: ignore that `kycData` still contains it.
  const repeatLevelTwo = useLevelTwo(kycData, { kyc2From, isReset: true });
  const failure = useKycFailure(kycData, repeatLevelTwo);
  const state = kycStateOf(kycData);
  const { icon, tone } = icons[state];
  const nextLevel = nextLevelOf(kycData);
  const canRepeat = state === KycState.failed && !failure.isFinal;
  // The user could go on with level 2, but not on this device: browsers lack the service that checks documents.
  const needsOtherDevice = (nextLevel?.level === 2 || canRepeat) && !canCheckIdentity();
  const hasButton = nextLevel?.level === 1 ? !isAboveForm : !needsOtherDevice;
  return (
    <View style={style.box}>
      <View style={style.card}>
        <RoundIcon icon={icon} tone={tone} size={48} />
        <View style={style.texts}>
          <Text style={style.label}>{st('kyc_state_label')}</Text>
          <Text style={style.title}>{st(kycStateNames[state])}</Text>
        </View>
        {nextLevel && hasButton && (
          <TouchableOpacity
            onPress={nextLevel.level === 1 ? () => navigate('KYC_LEVEL_ONE_APPLY') : startLevelTwo}
            style={style.button}
          >
            <Text style={style.buttonText}>{st(nextLevel.text)}</Text>
          </TouchableOpacity>
        )}
      </View>
      {needsOtherDevice && (
        <View style={style.detailRow}>
          <Text style={style.note}>{st('kyc_level_two_not_here')}</Text>
        </View>
      )}
      {state === KycState.review && (
        <View style={style.detailRow}>
          <Clock size={16} color={theme.secondary} />
          <Text style={style.note}>{st('kyc_state_review_text')}</Text>
        </View>
      )}
      {state === KycState.failed && (
        <View style={style.detailRow}>
          <Text style={style.failure}>{failure.reason}</Text>
          {!needsOtherDevice && (
            <TouchableOpacity hitSlop={10} onPress={failure.goOn} style={style.pill}>
              <Text style={style.pillText}>
                {st(failure.isFinal ? 'dw_warning_contact' : 'common_try_again')}
              </Text>
            </TouchableOpacity>
          )}
        </View>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  box: { borderRadius: corner.card, backgroundColor: t.bgInfo },
  card: {
    minHeight: 94,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    alignItems: 'center',
    gap: 12,
    padding: 16,
  },
  texts: { flexShrink: 1, gap: 2 },
  label: { ...font.label, color: t.secondary },
  title: { ...font.title, fontWeight: '700', color: t.accent },
  button: {
    minHeight: 44,
    flexGrow: 1,
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: corner.control,
    backgroundColor: t.action,
  },
  buttonText: { ...font.body, fontWeight: '600', textAlign: 'center', color: t.whiteFont },
  detailRow: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: 16,
    paddingVertical: 10,
    borderTopWidth: 1,
    borderTopColor: t.divider,
  },
  note: { flex: 1, ...font.label, color: t.secondary },
  failure: { flex: 1, ...font.label, color: t.error },
  pill: { paddingHorizontal: 12, paddingVertical: 4, borderRadius: corner.card, backgroundColor: t.error },
  pillText: { ...font.label, fontWeight: '600', color: t.card },
}));

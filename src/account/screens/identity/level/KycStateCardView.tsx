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

/** `action`: text of the button that starts the next level. A failed verification has its own button, below the reason. */
const contentByState = {
  [KycState.none]: {
    icon: UserRound,
    tone: 'quiet',
    action: 'account_kyc_go_certify',
  },
  [KycState.levelOne]: { icon: IdCard, tone: 'quiet', action: 'kyc_state_upgrade' },
  [KycState.review]: { icon: Hourglass, tone: 'quiet', action: undefined },
  [KycState.failed]: { icon: ShieldAlert, tone: 'bad', action: undefined },
  [KycState.levelTwo]: { icon: BadgeCheck, tone: 'good', action: undefined },
} as const;

const openLevelOneForm = () => navigate('KYC_LEVEL_ONE_APPLY');

interface Props {
  kycData: KycData;
  /** Name of the calling page, for analytics. */
  kyc2From?: string;
  /** Hides the button to the level 1 form, which is right below the card. */
  isAboveForm?: boolean;
}

/** The user's verification state, with a button for the next step. */
export const KycStateCardView = ({ kycData, kyc2From, isAboveForm }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  // `isReset` ignores a failed verification in `kycData`. To try again, `failure.goOn` first deletes it on the server, and then
  // calls this, while `kycData` still contains it.
  const startLevelTwo = useLevelTwo(kycData, { kyc2From, isReset: true });
  const failure = useKycFailure(kycData, startLevelTwo);
  const state = kycStateOf(kycData);
  const { icon, tone, action } = contentByState[state];
  const isFormNext = canApplyForLevelOne(kycData);
  const canRepeat = state === KycState.failed && !failure.isFinal;
  // The next step would be level 2, but this device can't start it: browsers lack the service that checks documents.
  const isLevelTwoUnavailable = (state === KycState.levelOne || canRepeat) && !canCheckIdentity();
  const findNextStep = () => {
    // Users without level 1 can apply for it even while level 2 is under review or was rejected.
    if (isFormNext) {
      if (isAboveForm) return undefined;
      return { text: contentByState[KycState.none].action, open: openLevelOneForm };
    }
    return action && !isLevelTwoUnavailable ? { text: action, open: startLevelTwo } : undefined;
  };
  const nextStep = findNextStep();
  return (
    <View style={style.box}>
      <View style={style.card}>
        <RoundIcon icon={icon} tone={tone} size={48} />
        <View style={style.texts}>
          <Text style={style.label}>{st('kyc_state_label')}</Text>
          <Text style={style.title}>{st(kycStateNames[state])}</Text>
        </View>
        {nextStep && (
          <TouchableOpacity onPress={nextStep.open} style={style.button}>
            <Text style={style.buttonText}>{st(nextStep.text)}</Text>
          </TouchableOpacity>
        )}
      </View>
      {isLevelTwoUnavailable && (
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
          {!isLevelTwoUnavailable && (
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

import { useEffect, useEffectEvent, useRef } from 'react';
import { Text } from 'react-native';
import { lastValueFrom } from 'rxjs';
import { AccountType } from '@/account/client/AccountType';
import { KycLevel } from '@/account/client/KycLevel';
import type { KycData } from '@/account/kyc/KycData';
import { refreshKycData, useKycData } from '@/account/kyc/kycSlice';
import { KycState, kycStateNames, kycStateOf } from '@/account/kyc/kycState';
import { startKYCLevelTwo } from '@/account/kyc/startKYCLevelTwo';
import { accountInfo } from '@/account/state/accountInfo';
import { useAccountData } from '@/account/state/useAccountData';
import { usePageFocused } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { tell } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { BuyPrerequisitesCheckItem } from '@/component/row/BuyPrerequisitesCheckItem';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { showErrorToast, toast } from '@/component/toast/toast';
import { DataReportTool } from '@/network/report/DataReportTool';
import { getCardAddressStatus } from '@/wallet/cardPurchase/cardService';

type Need = 'email' | 'phone' | 'address';
const ways: Record<Need, () => void> = {
  email: () => navigate('AccountBindPage', { bindType: AccountType.email }),
  phone: () => navigate('AccountBindPage', { bindType: AccountType.phoneNumber }),
  address: () => navigate('FiatAddressPage', { owner: 'card' }),
};

interface IdentityProps {
  onLeave: SheetProps['onLeave'];
}

/** Level 2 begins right here: level 1 would not be enough. Its state follows the check, which goes on after its pages. */
const IdentityNeed = ({ onLeave }: IdentityProps) => {
  const st = useStr();
  const locale = useLocale();
  const kycData = useKycData();
  const state = kycData ? kycStateOf(kycData) : KycState.none;
  const isBegun = state === KycState.review || state === KycState.failed;
  const begin = () =>
    void startKYCLevelTwo(undefined, accountInfo.read().userId ?? '', kycData, st, locale, false, 'card');
  const words = isBegun ? kycStateNames[state] : 'quick_buy_crypto_need_open';
  const isMet = state === KycState.levelTwo;
  return (
    <BuyPrerequisitesCheckItem
      title={st('quick_buy_crypto_need_identity')}
      desc={st(isMet ? 'quick_buy_crypto_need_met' : words)}
      action={isMet ? undefined : () => onLeave(isBegun ? () => navigate('KycResultPage') : begin)}
    />
  );
};

interface SheetProps {
  needs: readonly (readonly [Need, boolean])[];
  onLeave: (open: () => void) => void;
  onConfirm: () => void;
}

const PrerequisitesSheet = ({ needs, onLeave, onConfirm }: SheetProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const isIdentified = Number(useKycData()?.kycLevel) === KycLevel.lv2;
  const isComplete = isIdentified && needs.every(([, isMet]) => isMet);
  return (
    <SheetFrame
      title={st('quick_buy_crypto_needs')}
      actions={[{ text: st('word_continue'), onPress: onConfirm, disabled: !isComplete }]}
    >
      <Text style={style.text}>
        {st(isComplete ? 'quick_buy_crypto_needs_met' : 'quick_buy_crypto_needs_text')}
      </Text>
      {needs.map(([need, isMet]) => (
        <BuyPrerequisitesCheckItem
          key={need}
          title={st(`quick_buy_crypto_need_${need}`)}
          desc={st(isMet ? 'quick_buy_crypto_need_met' : 'quick_buy_crypto_need_open')}
          action={isMet ? undefined : () => onLeave(ways[need])}
        />
      ))}
      <IdentityNeed onLeave={onLeave} />
    </SheetFrame>
  );
};

/**
 * Whether the user may buy by card. If not, a sheet shows what is missing and leads there; it is back when the user is,
 * and its button goes on with the purchase.
 */
export const useBuyPrerequisitesCheck = (checkPhone = true) => {
  const st = useStr();
  const [email, phone] = useAccountData();
  const kycData = useKycData();
  const goOn = useRef<() => void>(undefined);
  const hasLeft = useRef(false);
  const now = useRef({ email, phone, kycData });
  useEffect(() => {
    now.current = { email, phone, kycData };
  });

  const check = async (isAgain: boolean, onConfirm?: () => void): Promise<boolean> => {
    goOn.current = onConfirm ?? goOn.current;
    if (!now.current.kycData) {
      refreshKycData({ origin: 'card' });
      toast(st('KYC_loading_please_wait'));
      return false;
    }
    let hasAddress: boolean;
    try {
      hasAddress = (await lastValueFrom(getCardAddressStatus())).status;
    } catch (error) {
      showErrorToast(error);
      return false;
    }
    const user = now.current;
    const kycLevel = Number(user.kycData?.kycLevel);
    const needs = [
      ['email', Boolean(user.email)],
      ...(checkPhone ? [['phone', Boolean(user.phone)] as const] : []),
      ['address', hasAddress],
    ] as const;
    if (!isAgain && kycLevel === KycLevel.lv2 && needs.every(([, isMet]) => isMet)) return true;
    DataReportTool.report('pre_guide_popup_show', {
      type: onConfirm ? 'intercept' : 'complete',
      kyc_level: kycLevel === 2 || kycLevel === 1 ? String(kycLevel) : '0',
      mobile: user.phone ? '1' : '0',
      email: user.email ? '1' : '0',
      address: hasAddress ? '1' : '0',
    });
    tell(inSheet(), ({ answer }) => (
      <PrerequisitesSheet
        needs={needs}
        onLeave={(open) =>
          answer(() => {
            hasLeft.current = true;
            open();
          })()
        }
        onConfirm={answer(() => goOn.current?.())}
      />
    ));
    return false;
  };

  const isFocused = usePageFocused();
  const comeBack = useEffectEvent((_known: KycData | undefined) => {
    if (!hasLeft.current) return;
    hasLeft.current = false;
    void check(true);
  });
  // The pages of the identity service may stand above the app, and leave this one in front.
  useEffect(() => {
    if (isFocused) comeBack(kycData);
  }, [isFocused, kycData]);
  return check;
};

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.secondary },
}));

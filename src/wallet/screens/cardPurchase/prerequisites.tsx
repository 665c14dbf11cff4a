import { useEffect, useEffectEvent, useRef } from 'react';
import { lastValueFrom } from 'rxjs';
import { AccountType } from '@/account/client/AccountType';
import { KycLevel } from '@/account/client/KycLevel';
import type { KycData } from '@/account/kyc/KycData';
import { kycData, refreshKycData, useKycData } from '@/account/kyc/kycSlice';
import { KycState, kycStateNames, kycStateOf } from '@/account/kyc/kycState';
import { startKYCLevelTwo } from '@/account/kyc/startKYCLevelTwo';
import { accountInfo } from '@/account/state/accountInfo';
import { findAddress } from '@/account/state/displayAccount';
import { usePageFocused } from '@/base/activity/usePageActive';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { BuyPrerequisitesCheckItem } from '@/component/row/BuyPrerequisitesCheckItem';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { showErrorToast, toast } from '@/component/toast/toast';
import { getCardAddressStatus } from '@/wallet/cardPurchase/cardService';

/** What a user needs to buy by card, besides the identity check. */
type Requirement = 'email' | 'phone' | 'address';
const openPageFor: Record<Requirement, () => void> = {
  email: () => navigate('AccountBindPage', { bindType: AccountType.email }),
  phone: () => navigate('AccountBindPage', { bindType: AccountType.phoneNumber }),
  address: () => navigate('FiatAddressPage', { owner: 'card' }),
};

interface IdentityProps {
  onLeave: SheetProps['onLeave'];
}

/** Row for the identity check, with its current status. It starts level 2 at once, as level 1 isn't enough to buy by card. */
const IdentityRequirement = ({ onLeave }: IdentityProps) => {
  const st = useStr();
  const locale = useLocale();
  const identity = useKycData();
  const state = identity ? kycStateOf(identity) : KycState.none;
  const hasApplied = state === KycState.review || state === KycState.failed;
  // 'card' names this page for analytics.
  const startVerification = () =>
    void startKYCLevelTwo(undefined, accountInfo.read().userId ?? '', identity, st, locale, {
      kyc2From: 'card',
    });
  const statusText = hasApplied ? kycStateNames[state] : 'quick_buy_crypto_need_open';
  const isMet = state === KycState.levelTwo;
  return (
    <BuyPrerequisitesCheckItem
      title={st('quick_buy_crypto_need_identity')}
      desc={st(isMet ? 'quick_buy_crypto_need_met' : statusText)}
      action={
        isMet ? undefined : () => onLeave(hasApplied ? () => navigate('KycResultPage') : startVerification)
      }
    />
  );
};

interface SheetProps {
  /** Requirements, and whether the user meets them. */
  requirements: readonly (readonly [Requirement, boolean])[];
  /** Closes the sheet and calls `open`, which opens the page for a missing requirement. */
  onLeave: (open: () => void) => void;
  onConfirm: () => void;
}

const PrerequisitesSheet = ({ requirements, onLeave, onConfirm }: SheetProps) => {
  const st = useStr();
  const isIdentified = Number(useKycData()?.kycLevel) === KycLevel.lv2;
  const isComplete = isIdentified && requirements.every(([, isMet]) => isMet);
  return (
    <SheetFrame
      title={st('quick_buy_crypto_needs')}
      actions={[{ text: st('word_continue'), onPress: onConfirm, disabled: !isComplete }]}
    >
      {requirements.map(([requirement, isMet]) => (
        <BuyPrerequisitesCheckItem
          key={requirement}
          title={st(`quick_buy_crypto_need_${requirement}`)}
          desc={st(isMet ? 'quick_buy_crypto_need_met' : 'quick_buy_crypto_need_open')}
          action={isMet ? undefined : () => onLeave(openPageFor[requirement])}
        />
      ))}
      <IdentityRequirement onLeave={onLeave} />
    </SheetFrame>
  );
};

/**
 * Returns a function that checks whether the user may buy by card. If not, it opens a sheet with links to the missing
 * requirements. The sheet opens again when the user returns from one of them, and can then continue the purchase. `checkPhone`: a
 * phone number is required.
 */
export const useBuyPrerequisitesCheck = (checkPhone = true) => {
  const st = useStr();
  /**
   * Continues the latest purchase. Read only when the user confirms the sheet: before it opens again, the user may have started a
   * purchase with another amount.
   */
  const continuePurchase = useRef<() => void>(undefined);
  /** The sheet has opened the page of a missing requirement. */
  const hasLeft = useRef(false);

  /** Returns what the user has. If that is unknown, shows a message and returns undefined. */
  const loadStatus = async () => {
    if (!kycData.read()) {
      refreshKycData({ origin: 'card' });
      toast(st('KYC_loading_please_wait'));
      return undefined;
    }
    try {
      const { status: hasAddress } = await lastValueFrom(getCardAddressStatus());
      const { accounts } = accountInfo.read();
      return {
        hasEmail: Boolean(findAddress(accounts, 'email')),
        hasPhone: Boolean(findAddress(accounts, 'phone_number')),
        hasAddress,
        kycLevel: Number(kycData.read()?.kycLevel),
      };
    } catch (error) {
      showErrorToast(error);
      return undefined;
    }
  };

  const openSheet = (requirements: SheetProps['requirements']) =>
    showDialog(presentInSheet(), ({ answer, answerWith }) => (
      <PrerequisitesSheet
        requirements={requirements}
        onLeave={(open) =>
          answer(() => {
            hasLeft.current = true;
            open();
          })
        }
        onConfirm={answerWith(() => continuePurchase.current?.())}
      />
    ));

  /**
   * Resolves to true if nothing is missing. Otherwise opens the sheet, whose button calls the latest `onConfirm`. With `isRecheck`,
   * after the user has returned from the page of a requirement, the sheet always opens.
   */
  const check = async (isRecheck: boolean, onConfirm?: () => void): Promise<boolean> => {
    if (onConfirm) continuePurchase.current = onConfirm;
    const status = await loadStatus();
    if (!status) return false;
    const { hasEmail, hasPhone, hasAddress, kycLevel } = status;
    const requirements = [
      ['email', hasEmail],
      ...(checkPhone ? [['phone', hasPhone] as const] : []),
      ['address', hasAddress],
    ] as const;
    const isComplete = kycLevel === KycLevel.lv2 && requirements.every(([, isMet]) => isMet);
    if (isComplete && !isRecheck) return true;
    DataReportTool.report('pre_guide_popup_show', {
      type: isRecheck ? 'complete' : 'intercept',
      kyc_level: kycLevel === 2 || kycLevel === 1 ? String(kycLevel) : '0',
      mobile: hasPhone ? '1' : '0',
      email: hasEmail ? '1' : '0',
      address: hasAddress ? '1' : '0',
    });
    openSheet(requirements);
    return false;
  };

  // The effect below must also run when the identity data changes, so it passes them, although they aren't used.
  const reopenAfterReturn = useEffectEvent((_identity: KycData | undefined) => {
    if (!hasLeft.current) return;
    hasLeft.current = false;
    const isRecheck = true;
    void check(isRecheck);
  });
  const isFocused = usePageFocused();
  const identity = useKycData();
  // The identity service can open above the app, which keeps this page focused. So changes of its data count as a return, too.
  useEffect(() => {
    if (isFocused) reopenAfterReturn(identity);
  }, [isFocused, identity]);
  return check;
};

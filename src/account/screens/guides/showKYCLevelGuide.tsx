import { getKycData } from '@/account/client/AccountService';
import { AlertOb } from '@/component/alert/AlertOb';
import { day } from '@/network/clock/spans';
import { isSameDay } from '@/network/date/days';
import { report } from '@/network/report/analytics';
import { StorageUtils } from '@/network/store/StorageUtils';
import { KycGuideContent } from './KycGuideContent';
import { type KycPrompt, needsFirstKycStep, openFirstKycStep } from './openFirstKycStep';

/** Stored from the sign-in until the sign-out. */
interface GuideRecord {
  /** One day after the sign-in, or after the guide was last shown. */
  ddlTimestamp?: number;
  /** How often the guide was shown since the sign-in. */
  accCount?: number;
}

const key = 'KEY_ACCOUNT_LOGIN_KYC_ACTION';
const maxShowCount = 3;

/** Shown right after the sign-in, then once a day up to the maximum. */
const isDue = ({ ddlTimestamp, accCount = 0 }: GuideRecord, now: number) =>
  ddlTimestamp !== undefined &&
  accCount < maxShowCount &&
  // `ddlTimestamp - day` is when it was last shown.
  (accCount === 0 || !isSameDay(now, ddlTimestamp - day));

/** Starts again after a sign-in: the guide is due immediately, and then on later days. */
export const resetKYCLevelGuide = () =>
  StorageUtils.setObject(key, { ddlTimestamp: Date.now() + day, accCount: 0 });

/**
 * Shows unverified users what identity verification gives access to. Calls `onDone` when the guide is closed, or if it isn't
 * shown.
 */
export const showKYCLevelGuide = (prompt: KycPrompt, onDone: () => void = () => {}) => {
  const now = Date.now();
  const record = StorageUtils.getObject<GuideRecord>(key) ?? {};
  if (!prompt.accountInfo.userId || !isDue(record, now)) {
    onDone();
    return;
  }
  getKycData().subscribe({
    next: (kycData) => {
      if (!needsFirstKycStep(kycData)) {
        onDone();
        return;
      }
      StorageUtils.setObject(key, { ddlTimestamp: now + day, accCount: (record.accCount ?? 0) + 1 });
      report('kyc_guide_show');
      const { str } = prompt;
      AlertOb({
        title: str('kyc_guide_title'),
        content: <KycGuideContent />,
        cancelText: str('word_later'),
        okText: str('kyc_guide_start'),
      }).subscribe({
        next: (isConfirmed) => {
          if (!isConfirmed) return;
          report('kyc_guide_start');
          // With "signIn", unlike "signUp", the next page can't be skipped. "login_guide" is for analytics.
          openFirstKycStep(kycData, prompt, 'signIn', 'login_guide');
        },
        complete: onDone,
      });
    },
    error: onDone,
  });
};

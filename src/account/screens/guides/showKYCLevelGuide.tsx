import { getKycData } from '@/account/client/AccountService';
import { AlertOb } from '@/component/alert/AlertOb';
import { day } from '@/network/clock/spans';
import { isSameDay } from '@/network/date/days';
import { report } from '@/network/report/analytics';
import { StorageUtils } from '@/network/store/StorageUtils';
import { KycGuideContent } from './KycGuideContent';
import { type KycPrompt, needsFirstKycStep, openFirstKycStep } from './openFirstKycStep';

/** What a phone remembers of the guide from a sign-in to the next sign-out. */
interface GuideRecord {
  /** A day after the sign-in, or after the guide was last shown. */
  ddlTimestamp?: number;
  /** How often it has been shown since the sign-in. */
  accCount?: number;
}

const key = 'KEY_ACCOUNT_LOGIN_KYC_ACTION';
const mostTimes = 3;

/** Right after a sign-in, and then on further days, until the user has seen it often enough. */
const isDue = ({ ddlTimestamp, accCount = 0 }: GuideRecord, now: number) =>
  ddlTimestamp !== undefined &&
  accCount < mostTimes &&
  (accCount === 0 || !isSameDay(now, ddlTimestamp - day));

/** Makes the guide due for a user who has just signed in. */
export const renewKYCLevelGuide = () =>
  StorageUtils.setObject(key, { ddlTimestamp: Date.now() + day, accCount: 0 });

/**
 * Shows users who have not proved who they are what it is good for, without pressing them. `onDone`: they have closed it, or
 * there was nothing to show.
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
        next: (isYes) => {
          if (!isYes) return;
          report('kyc_guide_start');
          openFirstKycStep(kycData, prompt, 'signIn', 'login_guide');
        },
        complete: onDone,
      });
    },
    error: onDone,
  });
};

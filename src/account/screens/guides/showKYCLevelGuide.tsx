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
  /** The stored format is a deadline: one day after the sign-in, or after the guide was last shown. */
  ddlTimestamp?: number;
  /** How often the guide was shown since the sign-in. */
  accCount?: number;
}

const key = 'KEY_ACCOUNT_LOGIN_KYC_ACTION';
const maxShowCount = 3;

const saveRecord = (time: number, accCount: number) =>
  StorageUtils.setObject(key, { ddlTimestamp: time + day, accCount });

/** The guide is shown right after the sign-in, then once a day up to the maximum. */
const isDue = ({ ddlTimestamp, accCount = 0 }: GuideRecord, now: number) => {
  if (ddlTimestamp === undefined || accCount >= maxShowCount) return false;
  if (accCount === 0) return true;
  const lastShownAt = ddlTimestamp - day;
  return !isSameDay(now, lastShownAt);
};

/** Starts again after a sign-in: the guide is due immediately, and then on later days. */
export const resetKYCLevelGuide = () => saveRecord(Date.now(), 0);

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
      saveRecord(now, (record.accCount ?? 0) + 1);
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
          // With "signIn", unlike "signUp", the next page can't be skipped.
          openFirstKycStep(kycData, prompt, { sourceFrom: 'signIn', kyc2From: 'login_guide' });
        },
        complete: onDone,
      });
    },
    error: onDone,
  });
};

import { useState } from 'react';
import { defer, filter, map, type Observable, tap } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { accountInfo } from '@/account/state/accountInfo';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { useFormKey } from '@/change/busy';
import { change } from '@/change/change';
import { NothingSentError } from '@/change/NothingSentError';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { claimRecordIds, findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { type ChangeOutcome, mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { isRecord } from '@/network/values';
import { products } from './products';
import type { RebateShares, ShareCode } from './rebateRecords';
import { RebateApi } from './rebateRequests';
import { refreshRebates, shareCodes, withOwnCode } from './rebates';

// A share code is part of an invitation link. The user earns a rebate on the fees of friends who sign up with it, and can choose
// how much of that the friends get back. Users can have several codes, one of which is the default.

/** Each code takes one change at a time. Without a code, the key is for creating one. */
export const codeLockKey = (shareCode = 'new') => `share code/${shareCode}`;

/** Maximum length of a remark. */
export const remarkLimit = 20;

const errorTexts: Partial<Record<string, PlainMessageId>> = {
  501001: 'rebate_create_error_501001',
  501002: 'rebate_create_error_501002',
  501003: 'rebate_create_error_501003',
  501004: 'rebate_create_error_501004',
  501005: 'rebate_create_error_501005',
  501006: 'rebate_create_error_501006',
};

/** Error text for a rejected request. */
export const parseRebateError = (str: (id: PlainMessageId) => string, error: unknown): string => {
  if (typeof error === 'string' && error) return error;
  if (error instanceof NothingSentError) return error.message;
  if (!isRecord(error)) return str('rebate_error_unknown');
  const textId = errorTexts[String(error.code)];
  return textId ? str(textId) : `${String(error.code)}: ${String(error.message)}`;
};

const reportCodeOutcome = (outcome: ChangeOutcome<ShareCode>, successText: string) => {
  if (outcome.status === 'rejected') toast(parseRebateError($st, outcome.error));
  else reportOutcome(successText)(outcome);
  if (!mayHaveSucceeded(outcome)) return;
  void refreshRebates();
  // The default code is also the user's referral code in the account data.
  AccountManager.shared.refreshReferralCode();
};

const readCodes = (): Observable<ShareCode[]> => RebateApi().shareCodeListGet();

/** Fields by which `findCreatedRecord` recognizes a new code. */
const recordFields = { id: 'share_code', requestId: 'client_order_id', time: 'create_time' } as const;

export interface CodeForm extends RebateShares {
  remark: string;
  /** Makes this the default code instead of the previous one. */
  default?: 1;
}

const requestNewCode = (form: CodeForm, requestId: string): Observable<ShareCode> =>
  RebateApi()
    .createShareCodePost({ ...form }, requestId)
    .pipe(
      // Marks the code as the result of this request, so that `findNewCode` never returns it for a later one.
      tap(({ share_code }) => claimRecordIds(requestId, share_code)),
    );

/** Searches for the code that a request has created, after its response was lost. */
const findNewCode = (form: CodeForm, sentRequest: SentRequest): Observable<ShareCode | undefined> =>
  readCodes().pipe(map((codes) => findCreatedRecord(codes, sentRequest, recordFields, form)));

/** Creates an invitation link. */
export const createShareCode = (form: CodeForm) =>
  change({
    lockKey: codeLockKey(),
    kind: 'rewards.createCode',
    choice: form,
    precondition: noPrecondition('creates a code'),
    steps: (choice, { send }) =>
      send(
        (requestId) => requestNewCode(choice, requestId),
        (sentRequest) => findNewCode(choice, sentRequest),
      ),
    onOutcome: (outcome) => reportCodeOutcome(outcome, $st('rebate_link_created')),
  });

/** Whether a code already has the given values. Omitted ones aren't compared. */
export const hasCodeValues = (
  code: ShareCode,
  { remark, default: isDefault, ...shares }: Partial<CodeForm>,
): boolean => {
  if (remark !== undefined && remark !== code.remark) return false;
  if (isDefault !== undefined && code.default !== 1) return false;
  return products.every(({ shareField }) => {
    const share = shares[shareField];
    return share === undefined || new SafeDecimal(share).equals(code[shareField] ?? 0);
  });
};

/** The server can omit the code of the default entry, which is the account's own referral code. */
const findCode = (codes: readonly ShareCode[] = [], shareCode?: string) =>
  withOwnCode(codes, accountInfo.read().referralCode).find((code) => code.share_code === shareCode);

/**
 * The code that a form edits, as it was when the form opened. If another device changes it, `formKey` changes, too, and the form
 * opens again with the latest values.
 */
export const useEditedCode = (code?: ShareCode) => {
  const formKey = useFormKey(codeLockKey(code?.share_code));
  const [editedCode, setEditedCode] = useState({ formKey, code });
  if (editedCode.formKey !== formKey)
    setEditedCode({ formKey, code: findCode(queries.read(shareCodes), code?.share_code) ?? code });
  return editedCode;
};

/** Changes the given fields of a code. `displayedCode` is the code as the form displayed it. */
export const updateShareCode = (displayedCode: ShareCode, changes: Partial<CodeForm>) => {
  const { share_code: shareCode } = displayedCode;
  /** Only these are compared, as the server itself updates others, such as the number of invited friends. */
  const editedFieldsOf = (code: ShareCode | undefined) =>
    code && Object.entries(code).filter(([name]) => name in changes);
  return change({
    lockKey: codeLockKey(shareCode),
    kind: 'rewards.changeCode',
    choice: changes,
    precondition: changes.default
      ? noPrecondition('sets a switch to the state that the user chose')
      : expectUnchanged({
          displayed: editedFieldsOf(displayedCode),
          load: () =>
            defer(() => queries.fetch({ ...shareCodes, staleTime: 0 })).pipe(
              map((codes) => editedFieldsOf(findCode(codes, shareCode))),
            ),
        }),
    steps: (choice, { send }) =>
      send(
        () => RebateApi().shareCodePut({ share_code: shareCode, ...choice }),
        // After a lost response: the code, if the server has changed it.
        () =>
          readCodes().pipe(
            map((codes) => findCode(codes, shareCode)),
            filter((code) => code !== undefined && hasCodeValues(code, choice)),
          ),
      ),
    onOutcome: (outcome) => reportCodeOutcome(outcome, $st('word_saved')),
  });
};

import { map } from 'rxjs';
import { $st, type Translate } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { usePagedList } from '@/component/list/usePagedList';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  type Data,
  decimalTextField,
  defineRecord,
  flag,
  id as idField,
  numberOrNaN,
  numberOrUndefined,
  requireList,
  text,
  time,
  toOptionalText,
  toPageCursor,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, omitEmptyFields, sendChange, sendQuery } from '@/network/request/requests';

// Coins in the user's account that the exchange has frozen. The user can read the reason, and answer a questionnaire to request
// their release. Coins that cover the debt of a payment card are released by paying it instead.

const fullToken = { authType: AuthType.FullToken };
const service = () => `${hosts().balanceApiHostV2}/frozen`;

const toFrozen = defineRecord({
  id: idField(),
  coin: idField(),
  amount: decimalTextField(),
  /** See `isStillFrozen`. */
  state: numberOrNaN(),
  reason_type: numberOrUndefined(),
  reason: text(),
  time: time('create_time'),
  /** The user has answered the questionnaire for the release. */
  isSubmitted: flag(),
});
export type FrozenRecord = ReturnType<typeof toFrozen>;

// The names of these requests are fixed, although "Forzen" is a misspelling of "frozen".
const GetForzenListApi = (params: Fields) => sendQuery(`${service()}/list`, params, fullToken);
const GetForzenDetailApi = (id: string) => sendQuery(`${service()}/detail`, { id }, fullToken);
const GetForzenQuestionnaireApi = (id: string) => sendQuery(`${service()}/questionnaire`, { id }, fullToken);
const PostUnforzenQuestionnaireApi = (id: string, answers: Answers, requestId: string) =>
  sendChange(`${service()}/questionnaire/submit`, { id, answers }, { ...fullToken, once: requestId });

/** Frozen coins, newest first. */
export const useGetFreezeRecords = () =>
  usePagedList({
    key: ['wallet', 'frozen', 'list'],
    queryFn: (page_token) =>
      GetForzenListApi({ limit: 50, ...omitEmptyFields({ page_token }) }).pipe(
        map((response) => ({
          rows: requireList(response, 'records').map(toFrozen),
          next: toPageCursor(toRecordOrEmpty(response).next_page),
        })),
      ),
  });

/** False once the coins are released, or used to pay a debt. */
export const isStillFrozen = ({ state }: Pick<FrozenRecord, 'state'>) => state === 1;

/** Total frozen amounts, as pairs of coin name and decimal text. */
export const frozenCoinToJson = (
  records: readonly Pick<FrozenRecord, 'coin' | 'amount' | 'state'>[],
): [coin: string, total: string][] => {
  const totals = new Map<string, SafeDecimal>();
  for (const { coin, amount } of records.filter(isStillFrozen)) {
    const name = SymbolDataProvider.getCoinDisplay(coin);
    totals.set(name, (totals.get(name) ?? new SafeDecimal(0)).plus(amount));
  }
  return [...totals].map(([name, total]) => [name, total.toFixed()]);
};

/** Text ids by the server's `reason_type`. */
const reasonTexts = new Map<unknown, `thawing.frozen.reason_type${1 | 2 | 3 | 4}`>([
  [1, 'thawing.frozen.reason_type1'],
  [2, 'thawing.frozen.reason_type2'],
  [3, 'thawing.frozen.reason_type3'],
  [4, 'thawing.frozen.reason_type4'],
]);
/** Reason types for debts of payment cards. */
const cardTexts = new Map<unknown, 'pay_card_visa_name' | 'pay_card_mastercard_name'>([
  [6, 'pay_card_visa_name'],
  [7, 'pay_card_mastercard_name'],
]);

/** Whether the coins cover the debt of a payment card. Paying it releases them, without questions. */
export const isCardDebt = ({ reason_type }: Pick<FrozenRecord, 'reason_type'>): boolean =>
  cardTexts.has(reason_type);

/** Explains why coins are frozen. */
export const frozenType2Descrition = (
  { reason_type, reason = '' }: Pick<FrozenRecord, 'reason_type' | 'reason'>,
  st: Translate,
): string => {
  if (reason_type === 0) return st('thawing.frozen.reason_type0', { custom: reason });
  const card = cardTexts.get(reason_type);
  if (card) return st('pay_card_debt_frozen_desc', { card: st(card) });
  const textId = reasonTexts.get(reason_type);
  return textId ? st(textId) : '--';
};

/** Answers by question key. */
export type Answers = Record<string, string>;

const toQuestion = ({ key, type, value, options }: Data) => ({
  key: String(key),
  isChoice: type === 'radio',
  text: toOptionalText(value) ?? '',
  options: toRecordList(options).map((option) => ({
    key: String(option.key),
    name: toOptionalText(option.value) ?? '',
  })),
});

export const questionnaireOf = (id: string) => ({
  key: ['wallet', 'frozen', 'questions', id],
  queryFn: () =>
    GetForzenQuestionnaireApi(id).pipe(map((response) => requireList(response, 'questions').map(toQuestion))),
});

/**
 * The response to the answers was lost, and the server already has answers. They may have been sent from another device, so this
 * isn't reported as a success. The message only says that answers were sent, or that the coins are released by now.
 */
export class AlreadyAnsweredError extends Error {
  constructor({ state }: Pick<FrozenRecord, 'state'>) {
    // `NaN` if the server omits the state.
    const isStateUnknown = Number.isNaN(state);
    const isReleased = !isStillFrozen({ state }) && !isStateUnknown;
    super($st(isReleased ? 'unfreeze_released' : 'unfreeze_submitted'));
  }
}

/** Searches for answers on the server. Emits the state of the frozen coins if there are any, and `undefined` otherwise. */
const findAnswers = (id: string) =>
  GetForzenDetailApi(id).pipe(
    map(toFrozen),
    map(({ isSubmitted, state }) => (isSubmitted ? { state } : undefined)),
  );

/** Submits the answers to request a release. */
export const requestRelease = (id: string, answers: Answers, notify: (outcome: ChangeOutcome) => void) =>
  change({
    lockKey: `frozen/${id}`,
    kind: 'wallet.release',
    choice: { id, answers },
    precondition: noPrecondition('sends answers, and the server rejects a second set'),
    steps: async (choice, { send }) => {
      // `send` only calls `findAnswers` after a lost response. Otherwise, the result is `undefined`.
      const foundAnswers = await send<Pick<FrozenRecord, 'state'> | undefined>(
        (requestId) =>
          PostUnforzenQuestionnaireApi(choice.id, choice.answers, requestId).pipe(map(() => undefined)),
        () => findAnswers(choice.id),
      );
      if (foundAnswers) throw new AlreadyAnsweredError(foundAnswers);
    },
    onOutcome: (outcome) => {
      void queries.refresh(['wallet', 'frozen']);
      notify(outcome);
    },
  });

import { map } from 'rxjs';
import {
  type Data,
  decimalTextField,
  defineRecord,
  enumWithDefault,
  list,
  numberOrUndefined,
  optionalNested,
  text,
  toOptionalText,
  toRecordList,
} from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';
import { type BankDetails, BankInfoStatus, toBank } from './bankTransfers';
import type { Person } from './personFields';

export enum ValidationType {
  RADIO = 'radio',
  CHECK = 'check',
}

/** `value` is the displayed text. */
interface Option {
  key: string;
  value: string;
}
export interface ValidationQuestion extends Option {
  type: ValidationType;
  options: Option[];
}
/** `key`: the question. `value`: keys of the selected options. */
export interface ValidationAnswer {
  key: string;
  value: string | string[];
}

const toOption = ({ key, value }: Data): Option => ({
  key: toOptionalText(key) ?? '',
  value: toOptionalText(value) ?? '',
});
const toQuestion = (data: Data): ValidationQuestion => ({
  ...toOption(data),
  type: enumWithDefault(ValidationType, ValidationType.RADIO).read(data.type),
  options: toRecordList(data.options).map(toOption),
});

const toTerms = defineRecord({
  /** In US dollars, like `fee`. */
  min: decimalTextField(),
  fee: decimalTextField(),
  /** Maximum number of working days. */
  days: numberOrUndefined(),
});
/** Fee, minimum and duration of a transfer. */
export type AchTerms = ReturnType<typeof toTerms>;

interface AchApplication {
  /** `none`: the user can apply. `passed`: `details` has the bank account for transfers. */
  status: 'none' | 'rejected' | 'pending' | 'passed';
  questions: ValidationQuestion[];
  terms?: AchTerms;
  details?: BankDetails;
}
const readApplication = defineRecord({
  status: text(),
  questions: list(toQuestion),
  terms: optionalNested(toTerms),
  details: optionalNested(toBank),
});
/** Statuses of applications that are still open or were rejected. `ADDRESS_…` is about the whole application here. */
const statuses: Partial<Record<string, AchApplication['status']>> = {
  [BankInfoStatus.PENDING]: 'pending',
  [BankInfoStatus.ADDRESS_PENDING]: 'pending',
  [BankInfoStatus.ADDRESS_REJECT]: 'rejected',
};
const toApplication = (response: unknown): AchApplication => {
  const { status = '', details, ...fields } = readApplication(response);
  const openStatus = statuses[status];
  if (openStatus) return { ...fields, status: openStatus };
  // With any other status, only accepted applications have details. Without them, the user hasn't applied yet.
  return { ...fields, details, status: details ? 'passed' : 'none' };
};

const applicationUrl = () => `${hosts().fiatUnionHost}/ach/application`;

/** The user's application for transfers from banks in the United States. */
export const achApplication: ServerQuery<AchApplication> = {
  key: ['bank', 'ach'],
  queryFn: () => sendQuery(applicationUrl()).pipe(map(toApplication)),
};
export const applyForAch = (person: Person, answers: ValidationAnswer[], id: string) =>
  sendChange(applicationUrl(), { ...person, answers }, { once: id }).pipe(map(toApplication));
/** Finds the application after a lost response. A rejected one is an earlier one, as new ones are reviewed first. */
export const findApplication = () =>
  sendQuery(applicationUrl()).pipe(
    map(toApplication),
    map((application) => (['none', 'rejected'].includes(application.status) ? undefined : application)),
  );

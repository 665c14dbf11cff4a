import { map } from 'rxjs';
import {
  count,
  type Data,
  defineRecord,
  figureText,
  list,
  oneOf,
  optionalPart,
  recordsOf,
  text,
  textOf,
} from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { hosts, question, sendChange } from '@/network/request/ask';
import { type BankDetails, BankInfoStatus, toBank } from './bankTransfers';
import type { Person } from './personFields';

export enum ValidationType {
  /** One answer. */
  RADIO = 'radio',
  /** Any number of answers. */
  CHECK = 'check',
}

interface Option {
  key: string;
  value: string;
}
export interface ValidationQuestion extends Option {
  type: ValidationType;
  options: Option[];
}
export interface ValidationAnswer {
  key: string;
  value: string | string[];
}

const toOption = ({ key, value }: Data): Option => ({ key: textOf(key) ?? '', value: textOf(value) ?? '' });
const toQuestion = (data: Data): ValidationQuestion => ({
  ...toOption(data),
  type: oneOf(ValidationType, ValidationType.RADIO).read(data.type),
  options: recordsOf(data.options).map(toOption),
});

const toTerms = defineRecord({
  /** In dollars. */
  min: figureText(),
  fee: figureText(),
  /** Working days, at most. */
  days: count(),
});
/** What a transfer costs, and how long it takes. */
export type AchTerms = ReturnType<typeof toTerms>;

interface AchApplication {
  /** Whether there is something to fill in, to wait for, or an account to send money to. */
  status: 'none' | 'rejected' | 'pending' | 'passed';
  questions: ValidationQuestion[];
  terms?: AchTerms;
  /** Where to send the money, once the application has passed. */
  details?: BankDetails;
}
const readApplication = defineRecord({
  status: text(),
  questions: list(toQuestion),
  terms: optionalPart(toTerms),
  details: optionalPart(toBank),
});
/** Who is in no other state may apply. */
const statuses: Partial<Record<string, AchApplication['status']>> = {
  [BankInfoStatus.PENDING]: 'pending',
  [BankInfoStatus.ADDRESS_PENDING]: 'pending',
  [BankInfoStatus.ADDRESS_REJECT]: 'rejected',
};
const toApplication = (answer: unknown): AchApplication => {
  const { status = '', ...told } = readApplication(answer);
  return { ...told, status: told.details ? 'passed' : (statuses[status] ?? 'none') };
};

const place = () => `${hosts().fiatUnionHost}/ach/application`;

/** How far the user has come with transfers from banks in the United States. */
export const achApplication: Question<AchApplication> = {
  key: ['bank', 'ach'],
  ask: () => question(place()).pipe(map(toApplication)),
};
export const applyForAch = (person: Person, answers: ValidationAnswer[], id: string) =>
  sendChange(place(), { ...person, answers }, { once: id }).pipe(map(toApplication));
/** Whoever has applied need not do it again, though the answer was lost. */
export const findApplication = () =>
  question(place()).pipe(
    map(toApplication),
    map((application) => (['none', 'rejected'].includes(application.status) ? undefined : application)),
  );

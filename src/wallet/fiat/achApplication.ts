import { map } from 'rxjs';
import {
  type Data,
  defineRecord,
  list,
  oneOf,
  optionalPart,
  recordsOf,
  textOf,
  wordOf,
} from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { hosts, question, sendChange } from '@/network/request/ask';
import { type BankDetails, toBank } from './bankTransfers';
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

const applicationStates = ['none', 'pending', 'passed'] as const;
interface AchApplication {
  status: (typeof applicationStates)[number] | 'unknown';
  questions: ValidationQuestion[];
  /** Where to send the money, once the application has passed. */
  details?: BankDetails;
}
const toApplication: (answer: unknown) => AchApplication = defineRecord({
  // Who has never applied has no state.
  status: { read: (value) => (textOf(value) === undefined ? 'none' : wordOf(applicationStates, value)) },
  questions: list(toQuestion),
  details: optionalPart(toBank),
});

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
    map((application) => (application.status === 'none' ? undefined : application)),
  );

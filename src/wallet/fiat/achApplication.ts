import { map } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { isRecord } from '@/network/values';
import { type Data, recordsOf, textOf } from '@/trade_api/orders/fields';
import { hosts, question, sendChange } from '@/trade_api/requests';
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
  type: data.type === ValidationType.CHECK ? ValidationType.CHECK : ValidationType.RADIO,
  options: recordsOf(data.options).map(toOption),
});

interface AchApplication {
  status: 'none' | 'pending' | 'passed';
  questions: ValidationQuestion[];
  /** Where to send the money, once the application has passed. */
  details?: BankDetails;
}
const toApplication = ({ status, questions, details }: Data): AchApplication => ({
  status: status === 'pending' || status === 'passed' ? status : 'none',
  questions: recordsOf(questions).map(toQuestion),
  ...(isRecord(details) && { details: toBank(details) }),
});

const place = () => `${hosts().fiatUnionHost}/ach/application`;

/** How far the user has come with transfers from banks in the United States. */
export const achApplication: Question<AchApplication> = {
  key: ['bank', 'ach'],
  ask: () => question<Data>(place()).pipe(map(toApplication)),
};
export const applyForAch = (person: Person, answers: ValidationAnswer[], id: string) =>
  sendChange<Data>(place(), { ...person, answers }, { once: id }).pipe(map(toApplication));
/** Whoever has applied need not do it again, though the answer was lost. */
export const findApplication = () =>
  question<Data>(place()).pipe(
    map(toApplication),
    map((application) => (application.status === 'none' ? undefined : application)),
  );

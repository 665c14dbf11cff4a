import { useEffect, useState } from 'react';
import { catchError, map, of, timeout } from 'rxjs';
import { type PlainMessageId, useLocale, useStr } from '@/base/texts/translate';
import type { QuizItem } from '@/component/choice/QuizQuestion';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import { isRecord } from '@/network/values';

/** Questions by language. */
type QuizFile = Partial<Record<string, QuizItem[]>>;

/** Rejects questions without a valid answer, as they would make it impossible to open an account. */
const isQuizItem = (item: unknown): item is QuizItem =>
  isRecord(item) &&
  typeof item.question === 'string' &&
  typeof item.explanation === 'string' &&
  Array.isArray(item.answers) &&
  item.answers.every((answer) => typeof answer === 'string') &&
  typeof item.correct === 'number' &&
  item.answers[item.correct] !== undefined;

const isQuizFile = (file: unknown): file is QuizFile =>
  isRecord(file) && Object.values(file).every((items) => Array.isArray(items) && items.every(isQuizItem));

/** Used if the exchange's questions can't be loaded, as the account must not open without a quiz. */
const builtInQuestions: readonly {
  /** Texts of the question, followed by its answers. */
  ids: [PlainMessageId, ...PlainMessageId[]];
  /** Index of the correct answer. */
  correct: number;
  explanationId: PlainMessageId;
}[] = [
  {
    ids: [
      'futures_quiz_leverage',
      'futures_quiz_leverage_1',
      'futures_quiz_leverage_2',
      'futures_quiz_leverage_3',
    ],
    correct: 1,
    explanationId: 'futures_quiz_leverage_why',
  },
  {
    ids: [
      'futures_quiz_liquidation',
      'futures_quiz_liquidation_1',
      'futures_quiz_liquidation_2',
      'futures_quiz_liquidation_3',
    ],
    correct: 0,
    explanationId: 'futures_quiz_liquidation_why',
  },
  {
    ids: [
      'futures_quiz_funding',
      'futures_quiz_funding_1',
      'futures_quiz_funding_2',
      'futures_quiz_funding_3',
    ],
    correct: 2,
    explanationId: 'futures_quiz_funding_why',
  },
];

/** Milliseconds until the built-in questions are used instead of the file. */
const waitLimit = 5000;

/** Questions of the quiz. Loaded once per visit, so that they don't change while the user answers. */
export const useQuizConfig = (): { loading: boolean; quizItems: readonly QuizItem[] } => {
  const st = useStr();
  const locale = useLocale();
  const [file, setFile] = useState<QuizFile | 'unreadable'>();
  useEffect(() => {
    const subscription = Network.getCDN(`${hosts().configHost}/futures/quizConfig.json`)
      .pipe(
        timeout(waitLimit),
        map((content) => (isQuizFile(content) ? content : 'unreadable')),
        catchError(() => of('unreadable' as const)),
      )
      .subscribe(setFile);
    return () => subscription.unsubscribe();
  }, []);
  if (!file) return { loading: true, quizItems: [] };
  const quizItems = file !== 'unreadable' && [file[locale], file.en].find((items) => items?.length);
  if (quizItems) return { loading: false, quizItems };
  return {
    loading: false,
    quizItems: builtInQuestions.map(({ ids: [question, ...answers], correct, explanationId }) => ({
      question: st(question),
      answers: answers.map((answer) => st(answer)),
      correct,
      explanation: st(explanationId),
    })),
  };
};

/*
 * Holds the quiz as message ids and turns them into translated items when the hook is called. The
 * table itself is independent of the language, so positions and correct answers stay the same
 * after a translation.
 */
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import type { QuizItem } from '@/component/choice/QuizQuestion';

interface ExamItem extends QuizItem {
  /** Index before shuffling, which identifies the question. */
  qIndex: number;
}

/**
 * The position in this table becomes `qIndex`. Answers keep the order given here, as `correct`
 * refers to it.
 */
const questions: readonly {
  /** The question, followed by the answers. */
  ids: [PlainMessageId, ...PlainMessageId[]];
  /** Index of the correct answer. */
  correct: number;
  explanationId: PlainMessageId;
}[] = [
  {
    ids: ['dual_exam_sell', 'dual_exam_sell_1', 'dual_exam_sell_2', 'dual_exam_sell_3'],
    correct: 0,
    explanationId: 'dual_exam_sell_why',
  },
  {
    ids: ['dual_exam_buy', 'dual_exam_buy_1', 'dual_exam_buy_2', 'dual_exam_buy_3'],
    correct: 2,
    explanationId: 'dual_exam_buy_why',
  },
  {
    ids: ['dual_exam_between', 'dual_exam_between_1', 'dual_exam_between_2', 'dual_exam_between_3'],
    correct: 1,
    explanationId: 'dual_exam_between_why',
  },
  {
    ids: ['dual_exam_leave', 'dual_exam_leave_1', 'dual_exam_leave_2', 'dual_exam_leave_3'],
    correct: 1,
    explanationId: 'dual_exam_leave_why',
  },
];

/** Translated questions of the quiz about dual investments. */
export const useExam = (): ExamItem[] => {
  const st = useStr();
  // Splits off the first id as the question, so `correct` counts from the first answer: 0 in the
  // first entry means 'dual_exam_sell_1', not 'dual_exam_sell'.
  return questions.map(({ ids: [question, ...answers], correct, explanationId }, qIndex) => ({
    qIndex,
    question: st(question),
    answers: answers.map((answer) => st(answer)),
    correct,
    explanation: st(explanationId),
  }));
};

/** Question of the test with which users can check whether they understand dual investments. */
interface ExamQuestion {
  /** Key of the question in `answers`. */
  qIndex: number;
  /** Number of the correct option, from 0. */
  correct: number;
}

/** Returns whether all answers are correct, and the numbers of the selected options in the order of `questions`: "102". */
export const checkAnswer = (
  answers: Readonly<Partial<Record<number, number>>>,
  questions: readonly ExamQuestion[],
): [isRight: boolean, given: string] => [
  questions.every(({ qIndex, correct }) => answers[qIndex] === correct),
  questions.map(({ qIndex }) => answers[qIndex] ?? '').join(''),
];

/** Shuffles a copy of the list uniformly. */
export const shuffle = <Item>(list: readonly Item[]): Item[] => {
  const mixed = [...list];
  for (let remaining = mixed.length; remaining > 1; remaining -= 1) {
    // The first `remaining` items are not drawn yet. The drawn one moves to the end.
    const [drawn] = mixed.splice(Math.floor(Math.random() * remaining), 1);
    if (drawn !== undefined) mixed.push(drawn);
  }
  return mixed;
};

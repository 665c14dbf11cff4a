// A quiz about dual investments.

interface Checked {
  qIndex: number;
  correct: number;
}

/** Whether all is right, and what was answered, question by question. */
export const checkAnswer = (
  answers: Readonly<Partial<Record<number, number>>>,
  questions: readonly Checked[],
): [isRight: boolean, given: string] => [
  questions.every(({ qIndex, correct }) => answers[qIndex] === correct),
  questions.map(({ qIndex }) => answers[qIndex] ?? '').join(''),
];

/** The same in another order, each order as likely as the others. */
export const shuffle = <Item>(list: readonly Item[]): Item[] => {
  const mixed = [...list];
  for (let left = mixed.length; left > 1; left -= 1) {
    const [drawn] = mixed.splice(Math.floor(Math.random() * left), 1);
    if (drawn !== undefined) mixed.push(drawn);
  }
  return mixed;
};

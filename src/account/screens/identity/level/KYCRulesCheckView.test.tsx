/*
 * Clicks through the declarations and compares the whole sequence of reports.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { KYCRulesCheckView } from './KYCRulesCheckView';

test('reports completion once all rules are accepted in any order, until one is cleared', async () => {
  const onCheck = vi.fn<(isComplete: boolean) => void>();
  render(<KYCRulesCheckView onCheck={onCheck} />);
  const boxes = screen.getAllByRole('checkbox');
  // The clicks on 2, 0, 3 and 1 complete the set with the fourth report. The last click clears box
  // 0 again, hence the final `false`.
  for (const index of [2, 0, 3, 1, 0]) await userEvent.click(boxes[index]!);
  expect(onCheck.mock.calls.flat()).toEqual([false, false, false, true, false]);
});

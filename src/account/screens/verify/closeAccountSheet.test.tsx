import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useEffect } from 'react';
import { expect, test, vi } from 'vitest';
import type { StepRequest } from '@/account/verification/StepRequest';
import { sheetClosed, useSheets } from '@/component/sheet/appSheet';
import { askToCloseAccount } from './closeAccountSheet';

/** The stack of sheets without animations. */
const Sheet = ({ id, isClosing, content }: ReturnType<typeof useSheets>[number]) => {
  useEffect(() => {
    if (isClosing) sheetClosed(id);
  }, [id, isClosing]);
  return content;
};
const Sheets = () => useSheets().map((sheet) => <Sheet key={sheet.id} {...sheet} />);

test('asks for confirmation only once per session, also if several codes are required', async () => {
  const user = userEvent.setup();
  render(<Sheets />);
  // All steps of a session have the same `cancel` function, which identifies it.
  const step: StepRequest = { verifyTypes: [], paramData: {}, verify: vi.fn(), cancel: () => {} };
  const openSheet = () => {
    const answers = { agree: vi.fn(), decline: vi.fn() };
    askToCloseAccount(step, answers.agree, answers.decline);
    return answers;
  };
  const first = openSheet();
  await user.click(await screen.findByRole('button', { name: 'Keep it' }));
  await waitFor(() => expect(first.decline).toHaveBeenCalledOnce());

  // After declining, the user is asked again.
  const second = openSheet();
  await user.click(await screen.findByRole('button', { name: 'Close account' }));
  await waitFor(() => expect(second.agree).toHaveBeenCalledOnce());
  // The second step, for the authenticator's code, needs no further confirmation.
  expect(openSheet().agree).toHaveBeenCalledOnce();
});

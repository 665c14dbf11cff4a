import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useEffect } from 'react';
import { expect, test, vi } from 'vitest';
import type { StepRequest } from '@/account/verification/StepRequest';
import { sheetClosed, useSheets } from '@/component/sheet/appSheet';
import { askToCloseAccount } from './closeAccountSheet';

/** The stack of sheets, without its motion. */
const Sheet = ({ id, isClosing, content }: ReturnType<typeof useSheets>[number]) => {
  useEffect(() => {
    if (isClosing) sheetClosed(id);
  }, [id, isClosing]);
  return content;
};
const Sheets = () => useSheets().map((sheet) => <Sheet key={sheet.id} {...sheet} />);

test('whoever has agreed to close their account is asked for the next code, and not once more', async () => {
  const user = userEvent.setup();
  render(<Sheets />);
  const step: StepRequest = { verifyTypes: [], paramData: {}, verify: vi.fn(), cancel: () => {} };
  const ask = () => {
    const answers = { agree: vi.fn(), decline: vi.fn() };
    askToCloseAccount(step, answers.agree, answers.decline);
    return answers;
  };
  const first = ask();
  await user.click(await screen.findByRole('button', { name: 'Keep it' }));
  await waitFor(() => expect(first.decline).toHaveBeenCalledOnce());

  const second = ask();
  await user.click(await screen.findByRole('button', { name: 'Close account' }));
  await waitFor(() => expect(second.agree).toHaveBeenCalledOnce());
  // The authenticator's code comes after that of the e-mail.
  expect(ask().agree).toHaveBeenCalledOnce();
});

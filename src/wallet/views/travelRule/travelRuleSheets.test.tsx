/*
 * Runs the receiver sheet against a local sandbox server, from choosing an exchange to the
 * confirmed result. The first exchange is rejected and the second accepted within one open form,
 * which also proves that the form can be used again after an error. The steps depend on each other
 * and can't be reordered.
 */
import { screen, waitFor } from '@testing-library/react';
import { useEffect } from 'react';
import { of } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { openSheet } from '@/component/sheet/appSheet';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { demoAccount } from '../../../../sandbox/core/demoAccount';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { TravelRuleBeneficiarySheet } from './TravelRuleBeneficiarySheet';

let sandbox: Sandbox;
// The sandbox has to run first, as the requests are directed to its `origin`.
beforeAll(async () => {
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin, { getAccessToken: () => of(demoAccount.awsToken) });
});
afterAll(() => sandbox.close());

test('confirms a receiver only if the chosen exchange is supported', async () => {
  const onConfirm = vi.fn();
  const address = `0x${'a'.repeat(40)}`;
  /** Stands for the withdrawal page, which opens the sheet. */
  const Withdrawal = () => {
    // The empty dependency list opens the sheet once after mounting. Opening it while rendering
    // would add a sheet at every render.
    useEffect(() => {
      openSheet(
        <TravelRuleBeneficiarySheet
          code="ETH_ERC20"
          address={address}
          onConfirm={onConfirm}
          onClose={() => {}}
        />,
      );
    }, []);
    return null;
  };
  const user = await openPageForTests({ Home: () => 'Home', Withdrawal }, 'Withdrawal');
  const choose = async (exchange: string) => {
    // Matches only the start of the name, because the field also shows the chosen exchange from
    // the second call on.
    await user.click(await screen.findByRole('button', { name: /^Exchange/ }));
    // The previous sheet may still be closing.
    const [row] = (await screen.findAllByRole('button', { name: exchange })).toReversed();
    if (row) await user.click(row);
  };
  const confirm = () => user.click(screen.getByRole('button', { name: 'Confirm' }));

  // The sandbox rejects this exchange.
  await choose('Silent Harbour');
  // Typed with a curly apostrophe, while the result below is expected with a straight one. The
  // form has to convert it on the way.
  await user.type(screen.getByRole('textbox', { name: 'Name in English letters' }), 'Ann O’Lee');
  await confirm();
  expect(await screen.findByText(/This exchange isn't supported/)).toBeTruthy();
  expect(onConfirm).not.toHaveBeenCalled();
  await user.click(screen.getByRole('button', { name: 'Got it' }));

  // The name isn't typed again: the form must have kept it after the rejection.
  await choose('Arbona');
  await confirm();
  await waitFor(() =>
    expect(onConfirm).toHaveBeenCalledWith({
      exchange: { vasp_name: 'Arbona' },
      beneficiary: { target_name_en: "Ann O'Lee", target_name_local: '' },
    }),
  );
});

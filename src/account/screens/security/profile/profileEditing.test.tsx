/*
 * Tests how a nickname, a picked picture and its round frame behave. The nickname test runs the
 * real hook and store against the test servers, and goes through a rejected, an accepted and an
 * unanswered request in that order, each building on the name the last one left. The picture tests
 * replace only the native picker, so the mapping from picks to emitted values is the real one.
 */
import { act, render, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, toArray } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { AccountAction, accountInfo } from '@/account/state/accountInfo';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { commonPickImage, parsePickImageError } from '@/component/picture/commonPickImage';
import { pickPictures } from '@/component/picture/pickPictures';
import { RoundImageView } from '@/component/picture/RoundImageView';
import { useChangeNickName } from './useChangeNickName';

// Vitest hoists this call above the imports, so `commonPickImage` already gets the mock when it
// loads.
vi.mock('@/component/picture/pickPictures', () => ({ pickPictures: vi.fn() }));
// The actual module requires a development server.
vi.mock('expo-image', () => ({ Image: () => null }));

/**
 * Its `faults` let a test make a single request fail in a chosen way.
 */
const sandbox = accountServersForTests();

test('shows a new nickname everywhere after the server has accepted it, also if the response was lost', async () => {
  dispatch(AccountAction.init, { userId: '1', nickname: 'Demo' });
  const { result } = renderHook(useChangeNickName);
  // Makes fresh callbacks for each attempt, so that the counts below belong to one request only.
  const change = async (nickname: string) => {
    const callbacks = { onChanged: vi.fn(), onRejected: vi.fn() };
    act(() => result.current.changeNickName(nickname, callbacks));
    // Reads `result.current` anew on each try, since every render replaces it. The callbacks can
    // be checked once the lock is free.
    await waitFor(() => expect(result.current.isBusy).toBe(false));
    return callbacks;
  };
  const rejectedChange = await change('a name that is much too long');
  expect(rejectedChange.onRejected).toHaveBeenCalledOnce();
  // Only an accepted outcome is dispatched to the store, so the old name must survive the
  // rejection.
  expect(accountInfo.read().nickname).toBe('Demo');
  const acceptedChange = await change('Grace');
  expect(acceptedChange.onChanged).toHaveBeenCalledOnce();
  expect(accountInfo.read().nickname).toBe('Grace');

  // The request succeeds, but its response is lost. The profile then shows the new name.
  sandbox.faults.add({ path: '/accountServiceHost/user/update_nickname', kind: 'lostResponse', times: 1 });
  // The nickname equals the one sent below, so the lookup after the lost response counts as
  // accepted. With any other name it would give undefined, and `change` would look again.
  const user = { uid: 1, user_id: '1', accounts: [], nickname: 'Ada', create_time: 0 };
  vi.spyOn(AccountManager.shared.hmAccount, 'getUserInfo').mockResolvedValue(user);
  const unansweredChange = await change('Ada');
  expect(unansweredChange.onChanged).toHaveBeenCalledOnce();
  expect(accountInfo.read().nickname).toBe('Ada');
});

/**
 * Only passed through and compared, so the file needn't exist.
 */
const picture = { path: 'a', filename: 'a.jpg', size: 1 };

// The last column lists the emitted values. With `multiple`, all pictures are emitted as one value, or an error text if there are
// too many.
test.each([
  ['nothing', [], {}, []],
  ['one picture', [picture], {}, [picture]],
  ['several', [picture, picture], { multiple: true, maxFiles: 2 }, [[picture, picture]]],
  ['too many', [picture, picture], { multiple: true, maxFiles: 1 }, ['You can choose 1 picture.']],
])(
  'emits the pictures or an error text after selecting %s',
  async (_name, picked, options, expectedResult) => {
    // Each case sets its own picks here, before the observable is subscribed to.
    vi.mocked(pickPictures).mockResolvedValue(picked);
    // `toArray` turns a stream that completes without a value into `[]`. Without it,
    // `firstValueFrom` would reject in the case "nothing".
    expect(await firstValueFrom(commonPickImage(options, $st).pipe(toArray()))).toEqual(expectedResult);
  },
);

test("describes why a picture can't be opened", () => {
  // An `Error` gives the general text and its message isn't shown.
  expect(parsePickImageError($st, new Error('E_READ'))).toBe($st('pick_image_failed'));
  // Errors that are strings are already texts for the user.
  expect(parsePickImageError($st, 'Too large')).toBe('Too large');
});

test('the padding of a round picture is a ring around it', () => {
  const { container } = render(<RoundImageView size={40} source="a.jpg" style={{ padding: 4 }} />);
  const outer = container.firstElementChild as HTMLElement;
  const inner = outer.firstElementChild as HTMLElement;
  const sizes = [outer, inner].map((element) => {
    const { width, height, borderTopLeftRadius } = getComputedStyle(element);
    return [width, height, borderTopLeftRadius];
  });
  // The outer size stays 40. The inner one loses the padding on both sides, 40 - 2 * 4 = 32, and
  // each radius is half of its own size, 20 and 16, so both stay circles.
  expect(sizes).toEqual([
    ['40px', '40px', '20px'],
    ['32px', '32px', '16px'],
  ]);
});

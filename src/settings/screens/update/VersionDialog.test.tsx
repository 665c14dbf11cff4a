import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Linking } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Constants } from '@/platform/build/constants';
import VersionDialog from './VersionDialog';

const { isIos, bundleID } = Constants;
// The entry `ios_app` of a version file is for iOS builds with the bundle id "app".
beforeEach(() => Object.assign(Constants, { isIos: true, bundleID: 'app' }));
afterEach(() => Object.assign(Constants, { isIos, bundleID }));

// The last column counts the calls of `cancelAction`: a mandatory update stays on screen.
test.each([
  [false, ['Later', 'Update'], 1],
  [true, ['Update'], 0],
])(
  'can be postponed unless the update is mandatory (mandatory: %s)',
  async (isForce, buttonTexts, closeCount) => {
    const open = vi.spyOn(Linking, 'openURL').mockResolvedValue(true);
    const cancel = vi.fn();
    const ios_app = { version_code: 2, version_name: '1.1', url: 'https://store.test', isForce };
    render(<VersionDialog versionInfo={{ ios_app }} cancelAction={cancel} />);
    expect(screen.getAllByRole('button').map(({ textContent }) => textContent)).toEqual(buttonTexts);
    await userEvent.click(screen.getByRole('button', { name: 'Update' }));
    expect(open).toHaveBeenCalledWith('https://store.test');
    expect(cancel).toHaveBeenCalledTimes(closeCount);
  },
);

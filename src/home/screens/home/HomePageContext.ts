import { createContext } from 'react';

/**
 * How far down the user has scrolled, for what follows the scroll. It moves in steps: finer ones would draw the page with
 * each frame.
 */
export const HomePageContext = createContext({ offsetY: 0 });
export const offsetStep = 200;

/** Hears whether the user's top leads to a first deposit, which takes another height than what they have. */
export const FirstDepositContext = createContext((_isAwaited: boolean) => {});

import { createContext } from 'react';

/** Scroll offset of the page. It changes in steps of `offsetStep` only, as finer steps would render the page with each frame. */
export const HomePageContext = createContext({ offsetY: 0 });
export const offsetStep = 200;

/** Called with whether the user still needs a first deposit, as the top of the page has another height then. */
export const FirstDepositContext = createContext((_needsDeposit: boolean) => {});

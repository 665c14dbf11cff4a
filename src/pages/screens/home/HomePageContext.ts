import { createContext } from 'react';

/**
 * How far down the user has scrolled, for what follows the scroll. It moves in steps: finer ones would draw the page with
 * each frame.
 */
export const HomePageContext = createContext({ offsetY: 0 });
export const offsetStep = 200;

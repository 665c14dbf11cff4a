import { createContext } from 'react';

/** The surface of buttons. Grey buttons would be invisible on grey cards, which therefore use raised ones. */
export const ButtonSurface = createContext<'page' | 'card'>('page');

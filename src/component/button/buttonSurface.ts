import { createContext } from 'react';

/** What a button stands on. Grey buttons would be invisible on grey cards, which therefore raise them. */
export const ButtonSurface = createContext<'page' | 'card'>('page');

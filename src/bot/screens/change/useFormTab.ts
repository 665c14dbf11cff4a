import { createContext, use, useState } from 'react';

/** Selected tabs by name. Each sheet has its own, so that they outlive the form. */
export const FormTabs = createContext<Map<string, number> | undefined>(undefined);

/**
 * Index of a tab that determines what the form does, such as "Now" or "At a price". If another device changes the bot, the form is
 * created anew but keeps its tab: with the initial one, the user's next confirmation could do something else.
 */
export const useFormTab = (name: 'time' | 'direction', initialIndex: number) => {
  const tabs = use(FormTabs);
  const [index, setIndex] = useState(() => tabs?.get(name) ?? initialIndex);
  const select = (selectedIndex: number) => {
    tabs?.set(name, selectedIndex);
    setIndex(selectedIndex);
  };
  return [index, select] as const;
};

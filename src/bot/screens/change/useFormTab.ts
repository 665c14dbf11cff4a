import { createContext, use, useState } from 'react';

/** Selected tabs by name, which remain when the form opens again. */
export const FormTabs = createContext<Map<string, number> | undefined>(undefined);

/**
 * Index of a tab that determines what the form does, such as "Now" or "At a price". Remains selected when the form opens again, as
 * another device has changed the bot: with the first tab, the user's next confirmation could do something else.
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

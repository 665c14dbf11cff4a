/** Calls `leave` when Escape is pressed while no dialog or menu is open. Returns a function that stops this. */
export const onEscape = (leave: () => void) => {
  const handleKey = ({ key }: KeyboardEvent) => {
    if (key === 'Escape' && !document.querySelector('[role=dialog], [role=menu]')) leave();
  };
  document.addEventListener('keydown', handleKey, true);
  return () => document.removeEventListener('keydown', handleKey, true);
};

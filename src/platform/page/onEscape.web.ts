/** Called when Escape is pressed while no dialog is open. */
export const onEscape = (leave: () => void) => {
  const handleKey = ({ key }: KeyboardEvent) => {
    if (key === 'Escape' && !document.querySelector('[role=dialog], [role=menu]')) leave();
  };
  document.addEventListener('keydown', handleKey, true);
  return () => document.removeEventListener('keydown', handleKey, true);
};

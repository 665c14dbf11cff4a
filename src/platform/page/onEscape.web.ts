/** Hears the key by which people leave what fills their window. A dialog in front has it for itself. */
export const onEscape = (leave: () => void) => {
  const hearKey = ({ key }: KeyboardEvent) => {
    if (key === 'Escape' && !document.querySelector('[role=dialog], [role=menu]')) leave();
  };
  document.addEventListener('keydown', hearKey, true);
  return () => document.removeEventListener('keydown', hearKey, true);
};

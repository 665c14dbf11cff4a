/** Whether the user can scroll a view in this direction. */
export const canScroll = (view: Element, way: 'sideways' | 'down') => {
  const isSideways = way === 'sideways';
  const hidden = isSideways ? view.scrollWidth - view.clientWidth : view.scrollHeight - view.clientHeight;
  // Tolerates rounding errors of browsers.
  if (hidden <= 1) return false;
  const { overflowX, overflowY } = getComputedStyle(view);
  return /auto|scroll/.test(isSideways ? overflowX : overflowY);
};

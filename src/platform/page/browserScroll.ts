/** Whether a view of a page holds more than it shows, and lets its user scroll there. */
export const canScroll = (view: Element, way: 'sideways' | 'down') => {
  const isSideways = way === 'sideways';
  const hidden = isSideways ? view.scrollWidth - view.clientWidth : view.scrollHeight - view.clientHeight;
  // Browsers round what is hidden.
  if (hidden <= 1) return false;
  const { overflowX, overflowY } = getComputedStyle(view);
  return /auto|scroll/.test(isSideways ? overflowX : overflowY);
};

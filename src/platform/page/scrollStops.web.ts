/** What the keyboard stops at. */
export const focusable = 'a[href], button, input, textarea, select, [tabindex]:not([tabindex="-1"])';

const canScroll = (view: HTMLElement) => {
  const isTall = view.scrollHeight > view.clientHeight;
  const isWide = view.scrollWidth > view.clientWidth;
  if (!isTall && !isWide) return false;
  const { overflowX, overflowY } = getComputedStyle(view);
  return /auto|scroll/.test(`${isTall && overflowY} ${isWide && overflowX}`);
};

// Keys scroll what has the keyboard. A text without a button in it would stay as it is: not every browser stops there.
globalThis.window?.addEventListener(
  'keydown',
  ({ key }) => {
    if (key !== 'Tab') return;
    for (const view of document.querySelectorAll<HTMLElement>('div:not([tabindex])'))
      if (canScroll(view) && !view.querySelector(focusable)) view.tabIndex = 0;
  },
  true,
);

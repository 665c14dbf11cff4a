/** React's own half for browsers comes without types. */
declare module 'react-dom' {
  export const createPortal: (
    children: import('react').ReactNode,
    place: Element,
  ) => import('react').ReactPortal;
}

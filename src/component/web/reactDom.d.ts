/** `react-dom` is installed without type definitions. */
declare module 'react-dom' {
  export const createPortal: (
    children: import('react').ReactNode,
    place: Element,
  ) => import('react').ReactPortal;
}

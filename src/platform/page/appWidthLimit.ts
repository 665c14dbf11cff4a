/** Maximum width of the app in pixels. `index.html` has the same value. */
export const appWidthLimit = 480;

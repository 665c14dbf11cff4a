/** The app is as wide as a phone, wherever it runs. `index.html` says the same to browsers before the app is there. */
export const widestApp = 480;

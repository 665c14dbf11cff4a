// Compiles the app for phones. Vite has its own plugins.

/**
 * The engine of `phone` is older than React Native's: its async arrow functions return `undefined` if they destructure
 * parameters. Replaces `async ({ id }) => id` by `({ id }) => (async () => id)()`.
 */
const simpleAsyncParameters = ({ types: t }) => ({
  visitor: {
    ArrowFunctionExpression({ node }) {
      if (!node.async || node.params.every((param) => t.isIdentifier(param))) return;
      node.async = false;
      node.body = t.callExpression(t.arrowFunctionExpression([], node.body, true), []);
    },
  },
});

module.exports = {
  presets: ['babel-preset-expo'],
  // Only set in builds for `phone`.
  plugins: process.env.EXPO_PUBLIC_PHONE_STAND_IN ? [simpleAsyncParameters] : [],
};

// Creates the pages of simulated websites.

/** Escapes a text for HTML, including attributes in double quotes. */
export const escape = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('"', '&quot;');

/** Returns a whole page. Both parameters are inserted as HTML: call `escape` for texts from outside. */
export const frame = (title: string, content: string) => `<!doctype html>
<html lang="en">
  <meta charset="utf-8" />
  <meta name="viewport" content="width=device-width" />
  <meta name="color-scheme" content="light dark" />
  <title>${title}</title>
  <style>body { font: 16px/1.6 system-ui, sans-serif; margin: 24px } input, button { font: inherit; padding: 8px }</style>
  <h1>${title}</h1>
  ${content}
</html>`;

/** Sign-in page of a provider, where the user enters an account or cancels. */
export const consentPage = (title: string, label: string, account: string, query: Record<string, string>) => {
  const hidden = Object.entries(query)
    .map(([name, value]) => `<input type="hidden" name="${escape(name)}" value="${escape(value)}" />`)
    .join('');
  return frame(
    title,
    `<form action="answer">${hidden}
      <p><label>${label}<br /><input name="account" value="${escape(account)}" /></label></p>
      <button name="choice" value="continue">Continue</button>
      <button name="choice" value="cancel">Cancel</button>
    </form>`,
  );
};

/**
 * Sends its own address, which contains the user's credential, to the window that opened it, if that is the app. Any site can open
 * this page.
 */
export const returnPage = (appOrigin: string) =>
  frame(
    'Back to the app',
    `<p>You can close this window.</p><script>opener?.postMessage(location.href, '${appOrigin}')</script>`,
  );

import { Constants } from '@/platform/build/constants';

// `generateZendeskHtml` replaces the placeholders in double braces with escaped values, and `/*{{IDENTIFY_SCRIPT}}*/` as a whole,
// including the comment marks, with code.

/** Page that loads the support widget. It posts "ready" or "failed" to the app. */
export const pageTemplate = `<!doctype html>
<html>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="color-scheme" content="light dark">
<body>
<script id="ze-snippet" src="${Constants.supportChatScript}?key={{ZENDESK_KEY}}"></script>
<script>{{ZENDESK_SCRIPT}}</script>
<script>(window.ReactNativeWebView || parent).postMessage(window.zE ? 'ready' : 'failed', '*');</script>
</body>
</html>`;

/** Replaces `{{ZENDESK_SCRIPT}}` in the page. The support team sees the page's title beside the chat. */
export const scriptTemplate = `
document.title = '{{USER_NAME}} {{USER_EMAIL}}';
if (window.zE) {
  /*{{IDENTIFY_SCRIPT}}*/
}
`;

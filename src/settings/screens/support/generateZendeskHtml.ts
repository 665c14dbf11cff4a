import { pageTemplate, scriptTemplate } from './chatTemplates';

interface Visitor {
  /** The exchange's key for the support widget. */
  zenDeskKey: string;
  userName: string;
  userEmail: string;
  userPhone?: string;
  /** Secret token that proves the user's identity to the support widget. */
  jwtToken?: string;
  /** Another user used the chat last. Without a logout, the widget would continue that conversation. */
  isNew?: boolean;
}

/** Escapes a text for a single-quoted string in an inline script, so that it can end neither the string nor the script. */
const escapeForScript = (text: string) =>
  text.replace(
    /['"\\<>&\r\n\u2028\u2029]/g,
    (character) => `\\u${character.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );

const escapeForHtml = (text: string) =>
  text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);

/** Fills all placeholders in a single pass, so that placeholders inside user input are not replaced. */
const fill = (template: string, values: Record<string, string>) =>
  template.replace(/\/\*\{\{\w+\}\}\*\/|\{\{\w+\}\}/g, (placeholder) => values[placeholder] ?? placeholder);

/**
 * Identifies the user to the widget: by token if there is one, else by fields that the user can't change. Guests get no fields,
 * as they couldn't fill in read-only ones.
 */
const generateIdentifyScript = ({ userName, userEmail, userPhone = '', jwtToken }: Visitor) => {
  if (jwtToken?.trim())
    return `zE('webWidget', 'updateSettings', { webWidget: { authenticate: { chat: { jwtFn: function (callback) { callback('${escapeForScript(jwtToken)}'); } } } } });`;
  if (!userName && !userEmail && !userPhone) return '';
  const field = (value: string) => `{ value: '${escapeForScript(value)}', readOnly: true }`;
  return `zE('webWidget', 'prefill', { name: ${field(userName)}, email: ${field(userEmail)}, phone: ${field(userPhone)} });`;
};

export const generateZendeskHtml = (visitor: Visitor): string =>
  fill(pageTemplate, {
    '{{ZENDESK_KEY}}': escapeForHtml(visitor.zenDeskKey),
    '{{ZENDESK_SCRIPT}}': fill(scriptTemplate, {
      '/*{{IDENTIFY_SCRIPT}}*/': `${visitor.isNew ? "zE('webWidget', 'logout');" : ''}${generateIdentifyScript(visitor)}`,
      '{{USER_EMAIL}}': escapeForScript(visitor.userEmail),
      '{{USER_NAME}}': escapeForScript(visitor.userName),
    }),
  });

import { pageTemplate, scriptTemplate } from './chatTemplates';

interface Visitor {
  /** Names the exchange to the help desk. */
  zenDeskKey: string;
  userName: string;
  userEmail: string;
  userPhone?: string;
  /** Proves to the help desk who the user is. It is a secret. */
  jwtToken?: string;
  /** Somebody else wrote on this phone last: the widget would go on with their conversation. */
  isNew?: boolean;
}

/** Inside a text in single quotes, in a script of a page: it can end neither of them. */
const inScript = (text: string) =>
  text.replace(
    /['"\\<>&\r\n\u2028\u2029]/g,
    (sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );

const inPage = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** Fills a template in one go: what users write is never taken for a place to be filled. */
const fill = (template: string, places: Record<string, string>) =>
  template.replace(/\/\*\{\{\w+\}\}\*\/|\{\{\w+\}\}/g, (place) => places[place] ?? place);

/**
 * Tells the widget who is there: by a token, or else by fields that the user can't change. A guest is asked by the widget, and
 * could not answer in fields that are locked.
 */
const generateIdentifyScript = ({ userName, userEmail, userPhone = '', jwtToken }: Visitor) => {
  if (jwtToken?.trim())
    return `zE('webWidget', 'updateSettings', { webWidget: { authenticate: { chat: { jwtFn: function (callback) { callback('${inScript(jwtToken)}'); } } } } });`;
  if (!userName && !userEmail && !userPhone) return '';
  const field = (value: string) => `{ value: '${inScript(value)}', readOnly: true }`;
  return `zE('webWidget', 'prefill', { name: ${field(userName)}, email: ${field(userEmail)}, phone: ${field(userPhone)} });`;
};

/** The page in which the user writes with support. */
export const generateZendeskHtml = (visitor: Visitor): string =>
  fill(pageTemplate, {
    '{{ZENDESK_KEY}}': inPage(visitor.zenDeskKey),
    '{{ZENDESK_SCRIPT}}': fill(scriptTemplate, {
      '/*{{IDENTIFY_SCRIPT}}*/': `${visitor.isNew ? "zE('webWidget', 'logout');" : ''}${generateIdentifyScript(visitor)}`,
      '{{USER_EMAIL}}': inScript(visitor.userEmail),
      '{{USER_NAME}}': inScript(visitor.userName),
    }),
  });

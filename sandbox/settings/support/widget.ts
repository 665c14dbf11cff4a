// Simulates the chat window of the help desk.

/**
 * Chat of the help desk, loaded with `<script src="…/help-desk/widget.js?key=KEY"></script>`. To identify its user, the page then
 * calls `zE`: "updateSettings" passes a signed token, "prefill" the user's name and contact details. The chat then greets the
 * user whom the server has recognized. Other commands do nothing.
 */
export const widget = `(() => {
  const { src } = document.currentScript;
  const visitorUrl = src.replace('widget.js', 'visitor');

  const make = (name, fields, style) => {
    const element = Object.assign(document.createElement(name), fields);
    element.style.cssText = style;
    return element;
  };
  const chat = make('section', {}, 'font: 16px/1.5 system-ui, sans-serif; padding: 16px; color-scheme: light dark');
  const form = make('form', {}, 'display: flex; gap: 8px');
  const field = make('input', { placeholder: 'Your message' }, 'font: inherit; padding: 8px; flex: 1; min-width: 0');
  form.append(field, make('button', { textContent: 'Send' }, 'font: inherit; padding: 8px 16px'));
  chat.append(form);
  const say = (text) => chat.insertBefore(make('p', { textContent: text }, 'overflow-wrap: anywhere'), form);

  form.addEventListener('submit', (event) => {
    event.preventDefault();
    if (!field.value.trim()) return;
    say('You: ' + field.value);
    say('Robin: Thank you. This is a sandbox, so nobody will look into it.');
    field.value = '';
  });
  const show = () => document.body.append(chat);
  if (document.body) show();
  else addEventListener('DOMContentLoaded', show);

  const greet = async (visitor) => {
    const reply = await fetch(visitorUrl, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(visitor),
    });
    const { code, message, data } = await reply.json();
    const name = code ? '' : data.name || data.email || 'there';
    say(name ? 'Robin: Hello ' + name + ', how can I help?' : 'Robin: Who are you? ' + message + '.');
  };
  window.zE = (_target, command, value) => {
    if (command === 'updateSettings') value.webWidget?.authenticate?.chat?.jwtFn?.((token) => greet({ token }));
    if (command === 'prefill')
      greet({ name: value.name?.value, email: value.email?.value, phone: value.phone?.value });
  };
})();`;

import { Subject } from 'rxjs';

/** Commands that other parts of the app send to the home page. */
export enum EventType {
  /** Selects the feed whose index is the `value` of the command, and scrolls to it. */
  setIndex,
  /** Reloads the page after a change of the language, as it contains texts from the servers. `value` is the new locale. */
  setLang,
  /** Reloads all sections and the feed. */
  refreshPage,
  /** Scrolls to the selected feed. */
  tabIndex,
  /** Ignored by the home page at present. */
  showTrialSheet,
}

interface Command {
  type: EventType;
  value?: unknown;
}

/** Sends commands to the home page. They are lost if it isn't open. */
export class HomePageEvent {
  static readonly instance = new HomePageEvent();
  private readonly commands = new Subject<Command>();
  private readonly shared = this.commands.asObservable();

  sendCommand(command: Command) {
    this.commands.next(command);
  }

  /** Returns the stream of commands, for the home page. */
  share() {
    return this.shared;
  }
}

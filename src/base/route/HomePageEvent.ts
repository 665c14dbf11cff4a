import { Subject } from 'rxjs';

/** Commands that other parts of the app send to the home page. */
export enum EventType {
  setIndex,
  setLang,
  refreshPage,
  tabIndex,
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

  share() {
    return this.shared;
  }
}

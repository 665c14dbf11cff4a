import { Subject } from 'rxjs';

/** What the rest of the app can ask of the home page. */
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

/** Reaches the home page while it is there; what is sent to nobody is lost. */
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

import { HttpClient, HttpContext, HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Capacitor, CapacitorHttp } from '@capacitor/core';
import { lastValueFrom, timeout } from 'rxjs';
import { parseJson } from '../../../core/utility/records/json';
import { createUuid } from '../../../core/utility/values/uuid';
import { hasMessage } from '../../../core/utility/values/has-message';
import { ExternalAuthorizations } from '../../../engine/service-tasks/external-authorizations';
import { ServiceTaskBase } from '../../../engine/service-tasks/service-task-base';
import { ownMember } from '../../../expressions/conditions/own-member';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { parseTemplate } from '../../../expressions/templates/syntax/parse-template';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import type { CurrentActivity } from '../../../state/oxel/activity.selectors';
import { SKIP_AUTH_HEADERS } from '../../../sync/authentication/auth-header.interceptor';
import { contentKindOf, type ExternalCall, isValidXml } from './external-call';
import { joinBody, markInsertions } from './fill-body';
import { type ExternalAnswer, readAnswer } from './read-answer';

type Headers = Readonly<Record<string, string>>;

const usualPatience = 40;
const methodsWithoutBody = ['GET', 'HEAD'];

/** Calls a system of the customer's. Whatever comes of it, the workflow goes on and can look at it. */
@Injectable({ providedIn: 'root' })
export class ThirdPartySystemService extends ServiceTaskBase {
  private readonly http = inject(HttpClient);
  private readonly authorizations = inject(ExternalAuthorizations);
  private readonly interpolation = inject(InterpolationService);
  private readonly localization = inject(LocalizationService);

  async run(guid: string, parentGuid: string, { id, configs }: CurrentActivity): Promise<void> {
    if (!configs) throw new Error('config for third-party system not found');
    const call: ExternalCall = configs;
    const answer = await this.ask(call, parentGuid, id);
    this.finishTask(guid, readAnswer(call, answer));
  }

  private async ask(call: ExternalCall, parentGuid: string, elementId: string): Promise<ExternalAnswer> {
    let headers: Headers;
    let body: string | undefined;
    try {
      headers = await this.headersOf(call, elementId);
      body = this.hasBody(call) ? this.renderBody(call, parentGuid) : undefined;
    } catch (error) {
      // Half a body is worse than none, and so is a call whose credential can't be read: it counts as failed.
      return { statusText: String((error as Error).message) };
    }
    return Capacitor.isNativePlatform()
      ? this.runNativeHTTPRequest(call, headers, body)
      : this.runWebHTTPRequest(call, headers, body);
  }

  private hasBody({ Method = 'POST' }: ExternalCall): boolean {
    return !methodsWithoutBody.includes(Method.toUpperCase());
  }

  private async headersOf(
    { ContentType, Accept, SOAPAction }: ExternalCall,
    elementId: string,
  ): Promise<Headers> {
    const headers = {
      'Content-Type': ContentType,
      Accept,
      SOAPAction,
      Authorization: await this.authorizations.find(elementId),
    };
    return Object.fromEntries(
      Object.entries(headers).filter((header): header is [string, string] => !!header[1]),
    );
  }

  private renderBody({ Body, ContentType }: ExternalCall, parentGuid: string): string {
    const language = this.localization.getLanguage();
    const text = this.interpolation.getWorkflowLocalizationValue(Body, language) ?? '';
    const { variables, templateAst } = parseTemplate(text);
    if (!variables.length) return text;
    const values = variables.map((variable) => this.interpolation.mapValue({ parentGuid }, variable));
    // Nobody who writes a value can know the mark.
    const mark = createUuid();
    const filled = this.interpolation.interpolate(markInsertions(templateAst, mark), variables, values);
    return joinBody(filled.split(mark), contentKindOf(ContentType));
  }

  /** The phone's own client is not bound to the rules that browsers have for calls of other systems. */
  private async runNativeHTTPRequest(
    call: ExternalCall,
    headers: Headers,
    body?: string,
  ): Promise<ExternalAnswer> {
    const patience = patienceOf(call);
    try {
      const { status, data } = await CapacitorHttp.request({
        method: call.Method ?? 'POST',
        url: call.URL ?? '',
        headers,
        connectTimeout: patience,
        readTimeout: patience,
        data: decodeBody(call, body),
      });
      return { status, data, statusText: '' };
    } catch (error) {
      const told = parseJson(ownMember(error, 'error'));
      const { message } = hasMessage(told) ? told : (error as Error);
      return { status: ownMember(error, 'status') as number | undefined, statusText: String(message ?? '') };
    }
  }

  private async runWebHTTPRequest(
    call: ExternalCall,
    headers: Headers,
    body?: string,
  ): Promise<ExternalAnswer> {
    const request = this.http.request(call.Method ?? 'POST', call.URL ?? '', {
      headers,
      body,
      observe: 'response',
      responseType: 'text',
      context: new HttpContext().set(SKIP_AUTH_HEADERS, true),
    });
    try {
      const { status, statusText, body: data } = await lastValueFrom(request.pipe(timeout(patienceOf(call))));
      return { status, statusText, data };
    } catch (error) {
      const status = error instanceof HttpErrorResponse ? error.status : undefined;
      return { status, statusText: error instanceof Error || hasMessage(error) ? String(error.message) : '' };
    }
  }
}

function patienceOf({ Timeout }: ExternalCall): number {
  return 1000 * (Number(Timeout) || usualPatience);
}

/** The phone's client wants JSON as a value. A body that isn't what its type says stays at home. */
function decodeBody({ ContentType }: ExternalCall, body?: string): unknown {
  if (body === undefined) return undefined;
  switch (contentKindOf(ContentType)) {
    case 'json':
      return parseJson(body) ?? undefined;
    case 'xml':
      return isValidXml(body) ? body : undefined;
    default:
      return body;
  }
}

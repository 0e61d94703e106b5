import { makeAutoObservable, observableRef } from "mobx";
import { Task } from "@/core/task";
import type { ChartDataModel } from "@/model/chart_data_model";
import type { ApiResponse } from "@/net/api_response";

/** What one chart shows: null until a first reply has come, and the last records while new ones are on their way. */
export class Figures {
  records: readonly ChartDataModel[] | null = null;
  readonly load = new Task(async (ask) => {
    const { isSuccess, responseData } = await ask(this.request());
    if (isSuccess) this.records = responseData ?? [];
  });

  constructor(private readonly request: () => Promise<ApiResponse<ChartDataModel[]>>) {
    makeAutoObservable<this, "request">(this, { records: observableRef, request: false });
  }
}
